import { intlLanguages } from './shownLanguage.ts'

/** Formats a number with the separators of the chosen language. */
export const formatNumber = (number: number): string => number.toLocaleString(intlLanguages())
