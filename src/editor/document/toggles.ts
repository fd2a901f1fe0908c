import { ElementApi, type NodeEntry, type Path, PathApi, type SlateEditor, type TElement } from 'platejs'
import { createPlatePlugin } from 'platejs/react'
import { enclosingToggles } from './enclosingToggles.ts'
import { isBox, siblingsOf } from './siblings.ts'

/** Every toggle is closed when a note is opened. */
export const OpenTogglesPlugin = createPlatePlugin({
  key: 'openToggles',
  options: { openIds: new Set<unknown>() },
})

interface Toggles {
  children: TElement[]
  openIds: Set<unknown>
  /** All toggles. Those in a column, callout or quote hold what follows them there. */
  all: TElement[]
  /** The blocks that closed ones hide. */
  folded: ReadonlySet<TElement>
}

const known = new WeakMap<SlateEditor, Toggles>()

export function togglesOf(editor: SlateEditor): Toggles {
  const { children } = editor
  const openIds = editor.getOption(OpenTogglesPlugin, 'openIds')
  const last = known.get(editor)
  if (last?.children === children && last.openIds === openIds) return last
  const folded = new Set<TElement>()
  const all: TElement[] = []
  const search = (blocks: TElement[]) => {
    for (const [block, toggles] of enclosingToggles(blocks)) {
      if (toggles.some(({ id }) => !openIds.has(id))) folded.add(block)
    }
    for (const block of blocks) {
      if (block.type === 'toggle') all.push(block)
      else if (isBox(block)) search(block.children.filter(ElementApi.isElement))
    }
  }
  search(children)
  const toggles = { children, openIds, all, folded }
  known.set(editor, toggles)
  return toggles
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
  const at = editor.api.findPath(toggle)
  if (at && isFolded(editor, editor.selection?.focus.path)) editor.tf.select(at, { edge: 'end' })
}

/** The blocks at a path and around it that closed toggles hide. */
function foldedAround(editor: SlateEditor, path: Path = []): NodeEntry<TElement>[] {
  const { folded } = togglesOf(editor)
  if (folded.size === 0) return []
  return PathApi.levels(path).flatMap((at) => {
    const entry = at.length > 0 ? editor.api.node<TElement>(at) : undefined
    return entry && folded.has(entry[0]) ? [entry] : []
  })
}

export const isFolded = (editor: SlateEditor, path?: Path): boolean => foldedAround(editor, path).length > 0

/** Opens the toggles around a block, wherever the caret, a drop or a jump came from. */
export function unfold(editor: SlateEditor, path?: Path) {
  for (const [block, at] of foldedAround(editor, path)) {
    setOpen(editor, enclosingToggles(siblingsOf(editor, at)).get(block) ?? [], true)
  }
}

/** The path of the next sibling that is not folded, or of the previous one. Undefined if there is none. */
export function nextVisible(editor: SlateEditor, from: Path, step: 1 | -1): Path | undefined {
  const { folded } = togglesOf(editor)
  const siblings = siblingsOf(editor, from)
  let index = (from.at(-1) ?? 0) + step
  for (let block = siblings[index]; block && folded.has(block); block = siblings[index]) index += step
  return siblings[index] && [...from.slice(0, -1), index]
}
