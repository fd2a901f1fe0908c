import type { PlateEditor } from 'platejs/react'
import { DiscussionPlugin } from '../../marks/comments/discussionPlugins.ts'
import { hasWaitingAnswer } from '../answer/waitingAnswer.ts'
import { answerText, isBusy } from './AiChat.ts'
import { AiChatPlugin, isShownInMenu } from './AiChatPlugin.ts'
import { dismissAi } from './openAi.ts'

/**
 * Moves the focus to the button that stops or accepts an answer, if there is one that nobody has decided on. Returns
 * whether there is: a note that is sent now would lose it without a word. Without one, the menu has nothing to say about the
 * next note.
 */
export function focusDecision(editor: PlateEditor): boolean {
  const options = editor.getOptions(AiChatPlugin)
  const comments = editor.getOption(DiscussionPlugin, 'discussions').some(({ isWaiting }) => isWaiting)
  const isInMenu = isShownInMenu(options) && answerText(options.chat) !== ''
  if (!isBusy(options.chat) && !isInMenu && !comments && !hasWaitingAnswer(editor)) {
    dismissAi(editor, { focus: false })
    return false
  }
  editor.setOption(AiChatPlugin, 'open', true)
  document.querySelector<HTMLElement>('[data-ai-decision]')?.focus()
  return true
}
