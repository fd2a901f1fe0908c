import { isChinese } from '../../texts/language.ts'
import { useTranslation } from '../../texts/useTranslation.ts'

export const companionLanguage = (languageTag: string): 'zh' | 'en' => (isChinese(languageTag) ? 'zh' : 'en')

export type TextPair = readonly [english: string, chinese: string]

/** Chooses between a text in English and one in Chinese, which the companions have in place of translations. */
export const textIn =
  (languageTag: string) =>
  (...[english, chinese]: TextPair) =>
    isChinese(languageTag) ? chinese : english

/** The tag of the language that people see. */
export const useLanguageTag = () => useTranslation().language
