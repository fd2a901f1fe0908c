import { shownLanguage } from '../shownLanguage.ts'
import { formatDay } from './formatDay.ts'

/** A month such as "2026-12", in English and Chinese as it is, elsewhere by its name. */
export const formatMonth = (month: string): string =>
  /^(en|zh)/.test(shownLanguage()) ? month : formatDay(new Date(`${month}-15`), 'monthOfYear')
