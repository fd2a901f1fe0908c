import type { SlateEditor } from 'platejs'
import type { AiDataPart } from '../../../contracts/ai/editorCommand.ts'
import { selectBlocks } from '../../surface/blockSelection.ts'
import { rewriteCell } from '../answer/rewriteCell.ts'
import { addAiComment } from '../comments/aiComments.ts'
import { AiChatPlugin } from './AiChatPlugin.ts'

/** Applies what an answer carries beside its text. */
export function applyAiData(editor: SlateEditor, part: AiDataPart) {
  switch (part.type) {
    case 'data-toolName':
      editor.setOption(AiChatPlugin, 'toolName', part.data)
      break
    case 'data-excerpt':
      editor.setOption(AiChatPlugin, 'isExcerpt', true)
      break
    case 'data-table': {
      const selection = editor.getOption(AiChatPlugin, 'chatSelection')
      // A caret stays where it is: the next letter would replace all of these cells.
      if (part.data.status === 'finished' && selection && editor.api.isExpanded()) editor.tf.select(selection)
      if (part.data.cellUpdate) rewriteCell(editor, part.data.cellUpdate)
      break
    }
    case 'data-comment':
      if (part.data.status === 'finished') selectBlocks(editor, [])
      if (part.data.comment) addAiComment(editor, part.data.comment)
      break
  }
}
