import { intlLanguages } from './shownLanguage.ts'

/** Joins names as the chosen language does: "a, b" or "a、b". */
export const formatList = (names: readonly string[]): string =>
  new Intl.ListFormat(intlLanguages(), { style: 'narrow' }).format(names)
