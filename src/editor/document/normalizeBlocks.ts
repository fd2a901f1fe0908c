import { type Descendant, nanoid } from 'platejs'
import type { EditorBlock } from './document.ts'
import { isBlock, isText } from './nodeKinds.ts'

/**
 * Gives parsed blocks their ids, and text nodes around inline elements. The framework would do the same block by block,
 * and search the whole note for each.
 */
export function normalizeBlocks(blocks: EditorBlock[]): EditorBlock[] {
  for (const block of blocks) {
    const children: Descendant[] = block.children
    // Callouts and media store their id. A new one would change the note whenever it is opened.
    block.id ??= nanoid(10)
    if (children.some(isBlock)) normalizeBlocks(children.filter(isBlock))
    else if (!children.every(isText)) Object.assign(block, { children: withTextAround(children) })
  }
  return blocks
}

/** The caret can only be in a text node, so an inline element needs one on either side. */
function withTextAround(line: Descendant[]): Descendant[] {
  const normalized: Descendant[] = []
  let isAfterText = false
  for (const node of line) {
    if (!isText(node) && !isAfterText) normalized.push({ text: '' })
    normalized.push(node)
    isAfterText = isText(node)
  }
  return isAfterText ? normalized : [...normalized, { text: '' }]
}
