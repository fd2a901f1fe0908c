import { intlLanguages } from './shownLanguage.ts'

/** Formats a number with the separators of the chosen language, and with as many digits behind the point if given. */
export const formatNumber = (number: number, fractionDigits?: number): string =>
  number.toLocaleString(intlLanguages(), {
    minimumFractionDigits: fractionDigits,
    maximumFractionDigits: fractionDigits,
  })
