import { intlLanguages } from './shownLanguage.ts'

/** For sorting names as people expect in the chosen language: Swedes look for "Ö" after "Z", Germans beside "O", and everybody 10 after 2. */
export const compareNames = (a: string, b: string): number =>
  a.localeCompare(b, intlLanguages(), { numeric: true })
