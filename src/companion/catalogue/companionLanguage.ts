import { isChinese } from '../../texts/language.ts'
import { useTranslation } from '../../texts/useTranslation.ts'

export const companionLanguage = (languageTag: string): 'zh' | 'en' => (isChinese(languageTag) ? 'zh' : 'en')

/** The tag of the displayed language. */
export const useLanguageTag = () => useTranslation().language
