import type { PlateEditor } from 'platejs/react'
import { syncSelection } from '../../surface/caret/syncSelection.ts'
import type { EditorIconName } from '../../surface/EditorIcon.tsx'
import { focusNow, renderNow } from '../../surface/renderNow.tsx'
import { type SelectionState, shownSelection } from '../../surface/selectionState.ts'
import { blockTable } from '../../writing/blocks/blockTable.ts'
import { toggleListItems } from '../../writing/blocks/toggleListItems.ts'
import { closeInput } from '../../writing/combobox/inputElement.ts'
import { insertInlineEquation } from '../../writing/inline/insertInlineEquation.ts'
import { NewLinkPlugin } from '../../writing/inline/newLink.ts'

/** What somebody can do with the selection, described once for all toolbars and menus. */
export interface EditorCommand {
  /** A translation key. */
  label: string
  icon: EditorIconName
  /** The last key of its shortcut, which the kits register: "B", "⇧+X". */
  keys?: string
  isPressed?: (state: SelectionState) => boolean
  /** Where its result could not be stored. */
  isDisabled?: (state: SelectionState) => boolean
  run: (editor: PlateEditor) => void
}

/**
 * Runs a command on the selection, or at the end of a note without one. The text gets the focus first: the command may
 * open a form that takes it.
 */
export function runCommand(editor: PlateEditor, run: EditorCommand['run']) {
  closeInput(editor)
  syncSelection(editor)
  editor.tf.select(shownSelection(editor) ?? editor.api.end([]))
  focusNow(editor)
  run(editor)
  renderNow(editor)
}

export type ToolbarMark = 'bold' | 'italic' | 'underline' | 'strikethrough' | 'code'

const isInCode = ({ isInCode }: SelectionState) => isInCode

function markCommand(mark: ToolbarMark, look: Pick<EditorCommand, 'label' | 'icon' | 'keys'>): EditorCommand {
  return {
    ...look,
    isPressed: ({ marks }) => Boolean(marks[mark]),
    isDisabled: isInCode,
    run: (editor) => editor.tf.toggleMark(mark),
  }
}

export const markCommands: Record<ToolbarMark, EditorCommand> = {
  bold: markCommand('bold', { label: 'bold', icon: 'editor-bold', keys: 'B' }),
  italic: markCommand('italic', { label: 'italic', icon: 'editor-italic', keys: 'I' }),
  underline: markCommand('underline', { label: 'underline', icon: 'editor-underline', keys: 'U' }),
  strikethrough: markCommand('strikethrough', { label: 'strike', icon: 'editor-strike', keys: '⇧+X' }),
  code: markCommand('code', { label: 'inline-code', icon: 'code', keys: 'E' }),
}

const listCommand = (
  list: 'bulleted' | 'numbered' | 'todo',
  kind: 'disc' | 'decimal' | 'todo',
  label = blockTable[kind].label,
): EditorCommand => ({
  label,
  icon: blockTable[kind].icon,
  isPressed: ({ lists }) => lists.has(list),
  isDisabled: ({ isInTable, isInCode }) => isInTable || isInCode,
  run: (editor) => toggleListItems(editor, kind),
})

export const listCommands = {
  bulleted: listCommand('bulleted', 'disc'),
  numbered: listCommand('numbered', 'decimal'),
  todo: listCommand('todo', 'todo', 'todo'),
}

export const inlineEquation: EditorCommand = {
  label: 'mark-as-equation',
  icon: 'equation',
  // It would replace the pictures and tables between several.
  isDisabled: ({ isInOneBlock, isInCode }) => !isInOneBlock || isInCode,
  run: (editor) => insertInlineEquation(editor),
}

export const link: EditorCommand = {
  label: 'link',
  icon: 'link',
  isPressed: ({ isInLink }) => isInLink,
  isDisabled: ({ isInOneBlock, isInCode }) => !isInOneBlock || isInCode,
  run: (editor) => {
    const [, path] = editor.api.above({ match: { type: 'a' } }) ?? []
    if (path) editor.tf.select(path, { edge: 'end' })
    else editor.setOption(NewLinkPlugin, 'isOpen', true)
  },
}
