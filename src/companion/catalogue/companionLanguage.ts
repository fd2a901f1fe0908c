import { isChinese } from '../../texts/language.ts'
import { useTranslation } from '../../texts/useTranslation.ts'

export const companionLanguage = (languageTag: string): 'zh' | 'en' => (isChinese(languageTag) ? 'zh' : 'en')

export type TextPair = readonly [english: string, chinese: string]

/** Chooses between the English and the Chinese text. The companions have no other translations. */
export const textIn =
  (languageTag: string) =>
  (...[english, chinese]: TextPair) =>
    isChinese(languageTag) ? chinese : english

/** The tag of the displayed language. */
export const useLanguageTag = () => useTranslation().language
