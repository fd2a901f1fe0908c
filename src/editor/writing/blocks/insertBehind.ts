import { type Path, PathApi, type SlateEditor, type TElement } from 'platejs'
import { textLevel } from '../../document/enclosingToggles.ts'
import { siblingsOf } from '../../document/siblings.ts'
import { isOpen } from '../../document/toggles.ts'
import { addedLine } from '../../document/trailingLine.ts'
import { heldCount, selectBlocks, selectedBlocks } from '../../surface/blockSelection.ts'

/**
 * Inserts a block behind another, which it may be about to replace, and puts the caret into it. Toggles keep their
 * content: a block with less indentation in the middle of it would end them.
 */
export function insertBehind(editor: SlateEditor, path: Path, block: TElement, isReplacing = false) {
  const siblings = siblingsOf(editor, path)
  const index = path.at(-1) ?? 0
  const line = siblings[index]
  if (!line) return
  const isToggle = line.type === 'toggle' && !isReplacing
  const insert = (level: number, behind?: TElement) => {
    const from = behind ? siblings.indexOf(behind) : index
    const held = behind ? heldCount(siblings, from) : 0
    const at = [...PathApi.parent(path), from + held + 1]
    const indent = Number(block.indent ?? 0) + level
    editor.tf.insertNodes(indent > 0 ? { ...block, indent } : block, { at })
    editor.tf.select(editor.api.start(at))
  }
  const level = textLevel(siblings, line)
  if (!isToggle) return insert(level)
  if (isOpen(editor, line)) insert(level + 1)
  else insert(level, line)
}

/** Puts the caret into a new line behind the selected blocks, for what is pasted. */
export function insertLineBehind(editor: SlateEditor) {
  const [, path] = selectedBlocks(editor).at(-1) ?? []
  if (!path) return
  insertBehind(editor, path, addedLine())
  selectBlocks(editor, [])
}
