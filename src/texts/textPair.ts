import { isChinese } from './language.ts'

/** A text that exists in English and Chinese only. Everybody else reads the English one. */
export type TextPair = Readonly<Record<'en' | 'zh', string>>

/** Returns a function that chooses the text for a language. */
export const textIn = (languageTag: string) => (pair: TextPair) => pair[isChinese(languageTag) ? 'zh' : 'en']
