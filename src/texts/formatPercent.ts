import { numberLanguages } from './translations.ts'

/** Formats 50 as "50%", in German as "50 %". */
export const formatPercent = (percent: number): string =>
  (percent / 100).toLocaleString(numberLanguages(), { style: 'percent', maximumFractionDigits: 2 })
