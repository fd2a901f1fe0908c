import { RangeApi, type SlateEditor } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { selectedIds } from '../../surface/blockSelection.ts'
import { focusNow } from '../../surface/renderNow.tsx'
import { focusBlockSelection } from '../../tools/blocks/focusBlockSelection.ts'
import { discardAnswer } from '../answer/waitingAnswer.ts'
import { rejectAiComments } from '../comments/aiComments.ts'
import { answerText } from './AiChat.ts'
import { AiChatPlugin } from './AiChatPlugin.ts'
import { changeWish, wishOf, wordsForNote } from './wish.ts'
import { releaseWrittenBlock, selectWrittenBlock } from './writtenBlock.ts'

/** Forgets the last command, with an answer that nobody has accepted. */
function reset(editor: SlateEditor) {
  const { chat } = editor.getOptions(AiChatPlugin)
  if (chat.messages.length > 0) changeWish(editor, '')
  chat.stop()
  chat.setMessages([])
  discardAnswer(editor)
  rejectAiComments(editor)
  releaseWrittenBlock(editor)
  editor.setOptions(AiChatPlugin, { mode: 'insert', toolName: null, isExcerpt: false, streaming: false })
}

/** Opens the menu for the selection, or at the caret. */
export function showAi(editor: SlateEditor) {
  reset(editor)
  selectWrittenBlock(editor)
  editor.setOptions(AiChatPlugin, { open: true, isOpenedBySpace: false })
}

/** Closes the menu. The focus returns to the selected blocks or to the text, unless `focus` is off. */
export function hideAi(editor: PlateEditor, { focus = true } = {}) {
  reset(editor)
  // One from before a reload waits until the menu has shown it.
  if (editor.getOption(AiChatPlugin, 'open')) changeWish(editor, '')
  editor.setOption(AiChatPlugin, 'open', false)
  if (!focus) return
  if (selectedIds(editor).size > 0) focusBlockSelection(editor)
  else focusNow(editor)
}

/** Closes the menu without an answer. The space that opened it goes into the note, with what was typed behind it. */
export function dismissAi(editor: PlateEditor, options?: { focus: boolean }) {
  const { chat, isFreeRequest } = editor.getOptions(AiChatPlugin)
  // Who has waited for the answer to a command has typed its name to find it.
  const isCommand = !isFreeRequest && chat.status === 'ready' && answerText(chat) !== ''
  const words = isCommand ? '' : wordsForNote(editor)
  hideAi(editor, options)
  if (!words) return
  const { selection } = editor
  if (!selection || RangeApi.isCollapsed(selection)) return editor.tf.insertText(words)
  // They would take the place of what somebody has selected since.
  editor.tf.insertText(words, { at: RangeApi.end(selection) })
  editor.tf.select(selection)
}

/** Closes the menu after a press beside it. A request is there again when the menu opens: people look up what belongs in it. */
export function leaveAi(editor: PlateEditor) {
  const wish = wordsForNote(editor) ? '' : wishOf(editor)
  dismissAi(editor)
  changeWish(editor, wish)
}

/** Takes what is typed into the menu. After a second space at the start, all of it belongs in the note: chords stand in columns. */
export function typeWish(editor: PlateEditor, wish: string) {
  changeWish(editor, wish)
  if (wordsForNote(editor).startsWith('  ')) dismissAi(editor)
}
