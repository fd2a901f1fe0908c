import type { EditorAiTool } from '../../../contracts/ai/editorCommand.ts'

interface Command {
  mode: 'insert' | 'chat'
  /** What the service does now. It may have chosen that itself. */
  liveToolName: EditorAiTool | null
  renderedToolName?: EditorAiTool | null
}

/** Whether an answer is shown as suggestions for the selected text. */
export const isStreamingEditAsSuggestions = ({ mode, liveToolName, renderedToolName }: Command): boolean =>
  mode === 'chat' && (liveToolName ?? renderedToolName) === 'edit'

interface Result {
  toolName: EditorAiTool | null
  /** How many changes wait for their review. */
  transientSuggestionCount: number
}

/** Whether there is anything to accept. A correction may have found nothing to correct. */
export const hasReviewableAiResult = ({ toolName, transientSuggestionCount }: Result): boolean =>
  toolName !== 'edit' || transientSuggestionCount > 0
