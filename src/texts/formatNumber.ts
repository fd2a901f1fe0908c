import { numberLanguages } from './translations.ts'

/** Formats a number with the separators of the chosen language, and with as many digits behind the point if given. */
export const formatNumber = (number: number, fractionDigits?: number): string =>
  number.toLocaleString(numberLanguages(), {
    minimumFractionDigits: fractionDigits,
    maximumFractionDigits: fractionDigits,
  })
