import type { Path, SlateEditor, TElement } from 'platejs'
import { createPlatePlugin } from 'platejs/react'
import { enclosingToggles } from '../document/enclosingToggles.ts'

/** Every toggle is closed when a note is opened. */
export const OpenTogglesPlugin = createPlatePlugin({
  key: 'openToggles',
  options: { openIds: new Set<unknown>() },
})

interface Folded {
  children: TElement[]
  openIds: Set<unknown>
  blocks: ReadonlySet<TElement>
}

const foldedIn = new WeakMap<SlateEditor, Folded>()

/** The blocks that closed toggles hide. */
export function foldedBlocks(editor: SlateEditor): ReadonlySet<TElement> {
  const { children } = editor
  const openIds = editor.getOption(OpenTogglesPlugin, 'openIds')
  const known = foldedIn.get(editor)
  if (known?.children === children && known.openIds === openIds) return known.blocks
  const blocks = new Set<TElement>()
  for (const [block, toggles] of enclosingToggles(children)) {
    if (toggles.some(({ id }) => !openIds.has(id))) blocks.add(block)
  }
  foldedIn.set(editor, { children, openIds, blocks })
  return blocks
}

export const isOpen = (editor: SlateEditor, toggle: TElement): boolean =>
  editor.getOption(OpenTogglesPlugin, 'openIds').has(toggle.id)

export function setOpen(editor: SlateEditor, toggles: TElement[], open: boolean) {
  const openIds = new Set(editor.getOption(OpenTogglesPlugin, 'openIds'))
  for (const { id } of toggles) {
    if (open) openIds.add(id)
    else openIds.delete(id)
  }
  editor.setOption(OpenTogglesPlugin, 'openIds', openIds)
}

/** Opens or closes a toggle. A caret in what it hides moves to its own line. */
export function flipToggle(editor: SlateEditor, toggle: TElement) {
  setOpen(editor, [toggle], !isOpen(editor, toggle))
  const at = editor.children.indexOf(toggle)
  if (at >= 0 && isFolded(editor, editor.selection?.focus.path)) editor.tf.select([at], { edge: 'end' })
}

export const isFolded = (editor: SlateEditor, [index]: Path = []): boolean => {
  const block = index === undefined ? undefined : editor.children[index]
  return !!block && foldedBlocks(editor).has(block)
}

/** Opens the toggles around a block, wherever the caret, a drop or a jump came from. */
export function unfold(editor: SlateEditor, [index]: Path = []) {
  const block = index === undefined ? undefined : editor.children[index]
  if (block && isFolded(editor, [index ?? 0])) {
    setOpen(editor, enclosingToggles(editor.children).get(block) ?? [], true)
  }
}

/** The index of the next block that is not folded, or the previous one. Undefined if there is none. */
export function nextVisible(editor: SlateEditor, from: number, step: 1 | -1): number | undefined {
  const folded = foldedBlocks(editor)
  let index = from + step
  for (let block = editor.children[index]; block && folded.has(block); block = editor.children[index]) {
    index += step
  }
  return editor.children[index] ? index : undefined
}
