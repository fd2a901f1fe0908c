import type { SlateEditor } from 'platejs'
import { DiscussionPlugin } from '../../marks/comments/discussionPlugins.ts'
import { hasWaitingAnswer } from '../answer/waitingAnswer.ts'
import { answerText, isBusy } from './AiChat.ts'
import { AiChatPlugin } from './AiChatPlugin.ts'

/**
 * Moves the focus to the button that stops or accepts an answer, if there is one that nobody has decided on. Returns
 * whether there is: a note that is sent now would lose it without a word.
 */
export function focusDecision(editor: SlateEditor): boolean {
  const { chat, mode } = editor.getOptions(AiChatPlugin)
  const comments = editor.getOption(DiscussionPlugin, 'discussions').some(({ isWaiting }) => isWaiting)
  const isInMenu = mode === 'chat' && answerText(chat) !== ''
  if (!isBusy(chat) && !isInMenu && !comments && !hasWaitingAnswer(editor)) return false
  editor.setOption(AiChatPlugin, 'open', true)
  document.querySelector<HTMLElement>('[data-ai-decision]')?.focus()
  return true
}
