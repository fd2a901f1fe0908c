import { changeMessageDraft, messageDraft } from '../../stores/unsent/messageDrafts.ts'
import type { TranslationFeedbackTarget } from './translationFeedback.ts'

const field = 'translation'

/** The translation that has not been sent, with the text for which it is. */
export function translationDraft() {
  const { content, fields } = messageDraft(field)
  return { content, target: fields?.translated }
}

export const keepTranslation = (content: string, translated: TranslationFeedbackTarget) =>
  changeMessageDraft(field, { content, fields: { translated } })

export const forgetTranslation = () => changeMessageDraft(field, { content: '', fields: undefined })
