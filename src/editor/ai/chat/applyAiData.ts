import type { SlateEditor } from 'platejs'
import type { AiDataPart } from '../../../contracts/ai/editorCommand.ts'
import { AiChatPlugin } from './AiChatPlugin.ts'

/** Applies what an answer carries beside its text. */
export function applyAiData(editor: SlateEditor, part: AiDataPart) {
  if (part.type === 'data-toolName') editor.setOption(AiChatPlugin, 'toolName', part.data)
}
