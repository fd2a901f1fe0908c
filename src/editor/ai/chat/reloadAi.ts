import { RangeApi, type SlateEditor } from 'platejs'
import { selectBlocks } from '../../surface/blockSelection.ts'
import { findBlock } from '../answer/findBlock.ts'
import { discardAnswer } from '../answer/waitingAnswer.ts'
import { AiChatPlugin } from './AiChatPlugin.ts'
import { commandPlace } from './submitAiCommand.ts'

/** Asks for the last answer again, for the same part of the note. */
export async function reloadAi(editor: SlateEditor) {
  const { chat, mode, chatNodes, chatSelection } = editor.getOptions(AiChatPlugin)
  discardAnswer(editor)
  const isAboutWords = chatSelection !== null && chatNodes.length === 1
  if (!isAboutWords) {
    // With what somebody has written there since.
    const current = chatNodes.map((node) => findBlock(editor, node.id)?.[0] ?? node)
    editor.setOption(AiChatPlugin, 'chatNodes', current)
  }
  const ids = chatNodes.map(({ id }) => String(id))
  if (!chatSelection) selectBlocks(editor, ids)
  // An answer goes to where the caret is. One about selected text finds that itself.
  else if (mode === 'insert' && RangeApi.edges(chatSelection).every(({ path }) => editor.api.hasPath(path))) {
    editor.tf.select(chatSelection)
  }
  await chat.regenerate(commandPlace(editor))
}
