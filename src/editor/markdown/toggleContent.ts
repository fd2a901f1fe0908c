import type { EditorBlock, EditorDocument } from '../document/document.ts'
import { enclosingToggles, indentOf } from '../document/enclosingToggles.ts'

/**
 * Ends the content of a toggle. The content itself is stored as ordinary blocks, so that every client shows it, and a
 * comment shows nowhere.
 */
export const toggleEnd = '<!-- /toggle -->'

/** The items of a list have the indentation of their list, toggles included. */
export const hasOwnContent = ({ type, listStyleType }: EditorBlock) => type === 'toggle' && !listStyleType

/**
 * Returns how many toggles end with each block. One without content needs an end only inside of another, which would
 * lose its own end to it.
 */
export function countToggleEnds(blocks: EditorBlock[]): Map<EditorBlock, number> {
  const counts = new Map<EditorBlock, number>()
  if (!blocks.some(hasOwnContent)) return counts
  const enclosing = enclosingToggles(blocks)
  const last = new Map<EditorBlock, EditorBlock>()
  for (const block of blocks) {
    const around = enclosing.get(block)?.filter(hasOwnContent) ?? []
    if (around.length > 0 && hasOwnContent(block)) last.set(block, block)
    for (const toggle of around) last.set(toggle, block)
  }
  for (const block of last.values()) counts.set(block, (counts.get(block) ?? 0) + 1)
  return counts
}

/** Indents what was stored between a toggle and its end. */
export function indentToggleContent(blocks: EditorDocument): EditorDocument {
  if (!blocks.some(isToggleEnd)) return blocks
  const indented: EditorDocument = []
  const open: number[] = []
  for (const block of blocks) {
    const toggle = isToggleEnd(block) ? open.pop() : undefined
    if (toggle === undefined) {
      if (hasOwnContent(block)) open.push(indented.length)
      indented.push(block)
    } else {
      const content = indented.splice(toggle + 1)
      const steps = stepsInto(indented[toggle], content[0])
      indented.push(...content.map((held) => ({ ...held, indent: Number(held.indent ?? 0) + steps })))
    }
  }
  return indented
}

/** A list that follows a toggle in a list item is one step further out than that. */
const stepsInto = (toggle?: EditorBlock, first?: EditorBlock) =>
  toggle && first ? Math.max(indentOf(toggle) - indentOf(first) + 1, 1) : 1

const isToggleEnd = (block: EditorBlock) => block.type === 'hidden_block' && block.source === toggleEnd
