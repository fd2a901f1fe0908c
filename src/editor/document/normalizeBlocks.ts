import { type Descendant, nanoid } from 'platejs'
import type { EditorBlock } from './document.ts'
import { isBlock, isText } from './nodeKinds.ts'

/**
 * Gives parsed blocks their ids, and text nodes around inline elements. The framework would do the same block by block,
 * and search the whole note for each. An id that is in `known` already gets replaced, or Delete would remove both blocks.
 */
export function normalizeBlocks(blocks: EditorBlock[], known = new Set<string>()): EditorBlock[] {
  for (const block of blocks) {
    const children: Descendant[] = block.children
    // Callouts and media store their id. A new one would change the note whenever it is opened.
    const id = block.id === undefined || known.has(block.id) ? nanoid(10) : block.id
    block.id = id
    known.add(id)
    if (children.some(isBlock)) normalizeBlocks(children.filter(isBlock), known)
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
