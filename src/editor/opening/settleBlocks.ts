import { type Descendant, nanoid } from 'platejs'
import type { EditorBlock } from '../document.ts'
import { isBlock, isText } from '../markdown/nodeKinds.ts'

/** The caret stands in text alone, so an element in a line needs some on both of its sides. */
function textAround(line: Descendant[]): Descendant[] {
  const settled: Descendant[] = []
  let isAfterText = false
  for (const node of line) {
    if (!isText(node) && !isAfterText) settled.push({ text: '' })
    settled.push(node)
    isAfterText = isText(node)
  }
  return isAfterText ? settled : [...settled, { text: '' }]
}

/**
 * Gives freshly read blocks what the editor itself would give them one by one, each time searching the whole note:
 * a name, and places for the caret.
 */
export function settleBlocks(blocks: EditorBlock[]): EditorBlock[] {
  for (const block of blocks) {
    const children: Descendant[] = block.children
    // Callouts and media keep theirs in the note. A new one each time would change the note at every opening.
    block.id ??= nanoid(10)
    if (children.some(isBlock)) settleBlocks(children.filter(isBlock))
    else if (!children.every(isText)) Object.assign(block, { children: textAround(children) })
  }
  return blocks
}
