import { formatDigits } from './formatDigits.ts'

/** A month such as "2026-12", in English and Chinese as it is, elsewhere by its name. */
export const formatMonth = (month: string): string => formatDigits(new Date(`${month}-15`), 'month')
