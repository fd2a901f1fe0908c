import { useTranslation } from '../../texts/useTranslation.ts'

export const companionLanguage = (languageTag: string): 'zh' | 'en' =>
  languageTag.toLowerCase().startsWith('zh') ? 'zh' : 'en'

export type TextPair = readonly [english: string, chinese: string]

/** Chooses between a text in English and one in Chinese, which the companions have in place of translations. */
export const textIn =
  (languageTag: string) =>
  (...[english, chinese]: TextPair) =>
    companionLanguage(languageTag) === 'zh' ? chinese : english

/** The tag of the language that people see. */
export function useLanguageTag(): string {
  const { i18n } = useTranslation()
  return i18n.resolvedLanguage ?? i18n.language ?? 'en'
}
