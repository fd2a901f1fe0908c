import { intlLanguages } from './shownLanguage.ts'

/** Joins names as the chosen language does: "a, b" or "a、b". */
export const formatList = (names: readonly string[]): string =>
  new Intl.ListFormat(intlLanguages(), { style: 'narrow' }).format(names)

/** The first names, and the number of all: for messages, which have no room for more. */
export const formatFirst = (names: readonly string[], most = 5): string =>
  formatList(names.length > most ? [...names.slice(0, most), `… (${names.length})`] : names)
