import { micromark } from 'micromark'
import { gfm, gfmHtml } from 'micromark-extension-gfm'
import { type Descendant, TextApi } from 'platejs'
import type { EditorDocument } from '../document/document.ts'
import { isBlock } from '../markdown/nodeKinds.ts'
import { serializeMarkdown } from '../markdown/serialize/serializeMarkdown.ts'

/** A copied fragment as HTML for other programs, with real lists instead of the editor's indented paragraphs. */
export function copiedHtml(fragment: EditorDocument): string {
  const html = micromark(serializeMarkdown(fragment).replaceAll('\u200B', ''), {
    allowDangerousHtml: true,
    extensions: [gfm()],
    htmlExtensions: [gfmHtml()],
  })
  // A single paragraph or heading is unwrapped, so that it can be pasted into the middle of a line.
  const [, line] = /^<(?:p|h\d)>((?:(?!<\/?(?:p|h\d)>)[\s\S])*)<\/(?:p|h\d)>\s*$/.exec(html) ?? []
  return line ?? html
}

/** A copied fragment as plain text, with one line per text line and per table row. */
export const copiedText = (fragment: EditorDocument): string =>
  fragment
    .map((block) => {
      const children: Descendant[] = block.children
      if (block.type === 'tr')
        return children
          .filter(isBlock)
          .map((cell) => copiedText([cell]))
          .join('\t')
      return children.some(isBlock) ? copiedText(children.filter(isBlock)) : children.map(inlineText).join('')
    })
    .join('\n')

function inlineText(node: Descendant): string {
  if (TextApi.isText(node)) return node.text
  if (node.type === 'mention') return `#${textOf(node.value)}`
  return textOf(node.texExpression ?? node.rawDate ?? node.date) + node.children.map(inlineText).join('')
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : '')
