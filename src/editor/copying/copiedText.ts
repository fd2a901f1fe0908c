import { type Descendant, TextApi } from 'platejs'
import type { EditorDocument } from '../document.ts'
import { isBlock } from '../markdown/nodeKinds.ts'

const written = (value: unknown) => (typeof value === 'string' ? value : '')

function lineOf(node: Descendant): string {
  if (TextApi.isText(node)) return node.text
  if (node.type === 'mention') return `#${written(node.value)}`
  return written(node.texExpression ?? node.rawDate ?? node.date) + node.children.map(lineOf).join('')
}

/** A piece of a note as plain text: one line for each of its lines, and one for each row of a table. */
export const copiedText = (fragment: EditorDocument): string =>
  fragment
    .map((block) => {
      const children: Descendant[] = block.children
      if (block.type === 'tr')
        return children
          .filter(isBlock)
          .map((cell) => copiedText([cell]))
          .join('\t')
      return children.some(isBlock) ? copiedText(children.filter(isBlock)) : children.map(lineOf).join('')
    })
    .join('\n')
