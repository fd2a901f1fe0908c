import { isChinese } from './language.ts'
import { shownLanguage } from './shownLanguage.ts'
import { numberLanguages } from './translations.ts'

/** By the first letter of the English unit. */
const prefixes: Record<string, string> = {
  B: '',
  k: 'kilo',
  K: 'kilo',
  M: 'mega',
  G: 'giga',
  T: 'tera',
  P: 'peta',
}

/**
 * Formats a size or a speed that is counted in an English unit, such as "KB" or "MB/s". Other languages than English and
 * Chinese get their own: "1,5 Mo".
 */
export function formatSize(count: number, unit: string, fractionDigits?: number): string {
  const digits = {
    minimumFractionDigits: fractionDigits,
    maximumFractionDigits: fractionDigits,
    useGrouping: false,
  }
  const prefix = prefixes[unit.charAt(0)]
  if (prefix === undefined || shownLanguage() === 'en' || isChinese(shownLanguage()))
    return `${count.toLocaleString(numberLanguages(), digits)} ${unit}`
  const name = `${prefix}byte${unit.endsWith('/s') ? '-per-second' : ''}`
  return count.toLocaleString(numberLanguages(), { ...digits, style: 'unit', unit: name })
}
