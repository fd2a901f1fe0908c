import { type Descendant, NodeApi, RangeApi, type SlateEditor } from 'platejs'
import type { EditorAiPlace, EditorAiTool } from '../../../contracts/ai/editorCommand.ts'
import { selectedBlocks } from '../../surface/blockSelection.ts'
import { parseWholeNote } from '../../surface/longNotes/UnparsedText.ts'
import { withoutDiscussions } from '../../writing/saving/withoutDiscussions.ts'
import { AiChatPlugin } from './AiChatPlugin.ts'
import { commandNodes } from './commandNodes.ts'
import { rememberEdits } from './editsSinceCommand.ts'

/** What the model is asked, depending on what is selected. */
interface AiPrompt {
  default: string
  selecting?: string
  blockSelecting?: string
}

export interface AiCommandOptions {
  mode?: 'insert' | 'chat'
  toolName?: EditorAiTool
  /** In place of what was typed. */
  prompt?: string | AiPrompt
}

/** Sends a command on the selection, or at the caret. Resolves when its answer has ended, however it did. */
export async function submitAiCommand(
  editor: SlateEditor,
  input: string,
  { mode, toolName, prompt = input }: AiCommandOptions = {},
) {
  if (!prompt) return
  // Without its middle, the model would answer to another note.
  parseWholeNote(editor)
  const hasBlocks = selectedBlocks(editor).length > 0
  const selection = editor.selection && (editor.api.unhangRange(editor.selection) ?? editor.selection)
  const isSelecting = hasBlocks || (selection !== null && RangeApi.isExpanded(selection))
  editor.setOptions(AiChatPlugin, {
    mode: mode ?? (isSelecting ? 'chat' : 'insert'),
    toolName: toolName ?? editor.getOption(AiChatPlugin, 'toolName'),
    isFreeRequest: input !== '',
    chatNodes: commandNodes(editor, selection),
    chatSelection: hasBlocks ? null : selection,
  })
  rememberEdits(editor)
  const text = typeof prompt === 'string' ? prompt : variantOf(prompt, hasBlocks, isSelecting)
  await editor.getOption(AiChatPlugin, 'chat').sendMessage(text, commandPlace(editor))
}

const variantOf = (prompt: AiPrompt, hasBlocks: boolean, isSelecting: boolean): string =>
  (hasBlocks && prompt.blockSelecting) || (isSelecting && prompt.selecting) || prompt.default

/** The note as it would be stored now, with what the command works on. */
export function commandPlace(editor: SlateEditor): EditorAiPlace {
  const { chatNodes, chatSelection, toolName } = editor.getOptions(AiChatPlugin)
  return {
    children: withoutDiscussions(editor.children),
    selection: chatSelection ?? rangeOf(editor, chatNodes),
    toolName,
    nodes: withoutDiscussions(chatNodes),
  }
}

function rangeOf(editor: SlateEditor, nodes: Descendant[]) {
  const ids = new Set(nodes.map(({ id }) => id))
  const paths = [...NodeApi.elements(editor)].flatMap(([{ id }, path]) => (id && ids.has(id) ? [path] : []))
  const [first, last] = [paths.at(0), paths.at(-1)]
  return first && last ? (editor.api.range(first, last) ?? null) : null
}
