import type { PlateEditor } from 'platejs/react'
import { focusNow } from '../../surface/renderNow.tsx'
import { hasWaitingAnswer } from '../answer/waitingAnswer.ts'
import { hasWaitingComments } from '../comments/aiComments.ts'
import { answerText, isBusy } from './AiChat.ts'
import { AiChatPlugin, isShownInMenu } from './AiChatPlugin.ts'
import { dismissAi } from './openAi.ts'

/** Moves the focus to the button that stops or accepts an answer. Returns false if there is none that waits for a decision. */
export function focusDecision(editor: PlateEditor): boolean {
  const options = editor.getOptions(AiChatPlugin)
  const isInMenu = isShownInMenu(options) && answerText(options.chat) !== ''
  const isWaiting = isInMenu || hasWaitingComments(editor) || hasWaitingAnswer(editor)
  if (!isBusy(options.chat) && !isWaiting) return false
  editor.setOption(AiChatPlugin, 'open', true)
  document.querySelector<HTMLElement>('[data-ai-decision]')?.focus()
  return true
}

/** Closes the menu before its note is sent. Returns the key of a message if the note has to stay, and shows why. */
export function settleAi(editor: PlateEditor): string | undefined {
  // It would be lost without a word.
  if (focusDecision(editor)) return 'decide-on-ai-text'
  const isRequest = editor.getOption(AiChatPlugin, 'chat').messages.length > 0
  const words = dismissAi(editor, { focus: false })
  if (!words || !isRequest) return undefined
  // A request that failed would go out before anybody has seen it in the note.
  editor.tf.select(words, { edge: 'end' })
  focusNow(editor)
  return 'note-not-sent'
}
