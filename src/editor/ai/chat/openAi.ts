import type { Path, SlateEditor } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { selectedIds } from '../../surface/blockSelection.ts'
import { focusNow } from '../../surface/renderNow.tsx'
import { focusBlockSelection } from '../../tools/blocks/focusBlockSelection.ts'
import { findBlock } from '../answer/findBlock.ts'
import { discardAnswer } from '../answer/waitingAnswer.ts'
import { rejectAiComments } from '../comments/aiComments.ts'
import { AiChatPlugin } from './AiChatPlugin.ts'
import { changeWish, wishOf, wordsForNote } from './wish.ts'
import { releaseWrittenBlock, selectWrittenBlock } from './writtenBlock.ts'

/** Forgets the last command, with an answer that nobody has accepted. */
function reset(editor: SlateEditor) {
  const { chat } = editor.getOptions(AiChatPlugin)
  chat.stop()
  chat.setMessages([])
  discardAnswer(editor)
  rejectAiComments(editor)
  releaseWrittenBlock(editor)
  editor.setOptions(AiChatPlugin, {
    mode: 'insert',
    toolName: null,
    isExcerpt: false,
    streaming: false,
    isEntered: false,
  })
}

/** Opens the menu for the selection, or at the caret. `line` is the id of an empty one in which a space was pressed. */
export function showAi(editor: SlateEditor, line?: unknown) {
  reset(editor)
  selectWrittenBlock(editor)
  editor.setOptions(AiChatPlugin, { open: true, line })
}

/** Closes the menu. The focus returns to the selected blocks or to the text, unless `focus` is off. */
export function hideAi(editor: PlateEditor, { focus = true } = {}) {
  reset(editor)
  changeWish(editor, '')
  editor.setOptions(AiChatPlugin, { open: false, line: undefined })
  if (!focus) return
  if (selectedIds(editor).size > 0) focusBlockSelection(editor)
  else focusNow(editor)
}

/** Closes the menu. What was typed behind a space goes into the line where it was. Returns the place of these words. */
export function returnWords(editor: PlateEditor, options?: { focus: boolean }): Path | undefined {
  const words = wordsForNote(editor)
  const { line } = editor.getOptions(AiChatPlugin)
  hideAi(editor, options)
  if (!words) return undefined
  const [, path] = findBlock(editor, line) ?? []
  if (path && editor.api.isEmpty(path)) {
    editor.tf.insertText(words, { at: editor.api.start(path) })
    return path
  }
  // Somebody has written there since, or deleted the line.
  const place = path ?? [editor.children.length]
  editor.tf.insertNodes({ type: 'p', children: [{ text: words }] }, { at: place })
  return place
}

/** Closes the menu without an answer. Returns the place of words that have gone into the note. */
export function dismissAi(editor: PlateEditor, options?: { focus: boolean }): Path | undefined {
  const { chat, isFreeRequest } = editor.getOptions(AiChatPlugin)
  // Who has run a command has typed its name to find it.
  const isCommand = chat.messages.length > 0 && !isFreeRequest
  if (!isCommand) return returnWords(editor, options)
  hideAi(editor, options)
  return undefined
}

/** Closes the menu after a press beside it. A request is there again when the menu opens: people look up what belongs in it. */
export function leaveAi(editor: PlateEditor, options?: { focus: boolean }) {
  const wish = wordsForNote(editor) ? '' : wishOf(editor)
  dismissAi(editor, options)
  // Another request may wait there already.
  if (wish) changeWish(editor, wish)
}

/** Takes what is typed into the menu. After a second space at the start, all of it belongs in the note: chords stand in columns. */
export function typeWish(editor: PlateEditor, wish: string) {
  changeWish(editor, wish)
  if (wordsForNote(editor).startsWith('  ')) dismissAi(editor)
}
