import type { EditorAiTool } from '../../../contracts/ai/editorCommand.ts'
import { type AiChat, answerText, isBusy } from '../chat/AiChat.ts'
import { hasReviewableAiResult } from '../stream/editSuggestions.ts'

/** The progress of an illustration, which does not stream. */
export type ImageState = { status: 'idle' | 'generating' } | { status: 'error'; message: string }

interface Command {
  chat: AiChat
  mode: 'insert' | 'chat'
  toolName: EditorAiTool | null
  image: ImageState
  /** Whether the note shows changes or comments that nobody has accepted yet. */
  hasResult: boolean
}

/**
 * What the menu shows: the list of commands, an answer on its way, a result to decide on, or what went wrong. Nothing while
 * the loading bar tells how far a command is, or asks what to do with comments.
 */
export type MenuView =
  'commands' | 'thinking' | 'drawing' | 'drawing failed' | 'failed' | 'no changes' | 'review' | 'nothing'

export function menuView({ chat, mode, toolName, image, hasResult }: Command): MenuView {
  if (image.status !== 'idle') return image.status === 'generating' ? 'drawing' : 'drawing failed'
  if (chat.error) return 'failed'
  // Undo can bring back an answer whose command is over. Comments that could not be stored have buttons of their own.
  if (chat.messages.length === 0 && toolName !== 'comment') return hasResult ? 'review' : 'commands'
  // For a request in the user's own words, the tool is not known at first.
  if (isBusy(chat)) return mode === 'chat' && (toolName ?? 'generate') === 'generate' ? 'thinking' : 'nothing'
  if (toolName === 'comment') return hasResult ? 'nothing' : 'no changes'
  const isShown = hasReviewableAiResult({ toolName, transientSuggestionCount: Number(hasResult) })
  return hasResult || (isShown && answerText(chat).trim()) ? 'review' : 'no changes'
}

/** Whether it floats at the end of the editor, where it does not cover the text that it is about. */
export const isResult = (view: MenuView): boolean => !['commands', 'thinking', 'nothing'].includes(view)
