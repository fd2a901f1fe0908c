import type { AiAction } from './AiAction.ts'
import { aiMenuActions as actions } from './aiMenuActions.ts'

/** At a caret or on a selection, before an answer or after it. */
type AiMenuState = 'cursorCommand' | 'cursorSuggestion' | 'selectionCommand' | 'selectionSuggestion'

/** What the AI menu lists. */
export const aiMenuGroups: Record<AiMenuState, readonly AiAction[]> = {
  cursorCommand: [
    actions.comment,
    actions.generateMdxSample,
    actions.generateMarkdownSample,
    actions.continueWrite,
    actions.generateIllustration,
    actions.summarize,
    actions.explain,
  ],
  cursorSuggestion: [actions.accept, actions.discard, actions.tryAgain],
  selectionCommand: [
    actions.improveWriting,
    actions.generateIllustration,
    actions.comment,
    actions.emojify,
    actions.makeLonger,
    actions.makeShorter,
    actions.fixSpelling,
    actions.simplifyLanguage,
  ],
  selectionSuggestion: [actions.accept, actions.discard, actions.insertBelow, actions.tryAgain],
}
