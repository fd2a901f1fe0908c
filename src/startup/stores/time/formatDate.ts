import { format } from 'date-fns'
import { dateLocale } from './dateLocale.ts'

const tokens = /\[([^\]]*)\]|YYYY|YY|M{1,4}|DD?|dddd?|HH?|hh?|mm?|ss?|SSS|A|a/g

/** The tokens that the date library calls otherwise. */
const renamed: Record<string, string> = {
  YYYY: 'yyyy',
  YY: 'yy',
  DD: 'dd',
  D: 'd',
  dddd: 'EEEE',
  ddd: 'EEE',
  A: 'a',
  a: 'aaa',
}

/** Writes a date in a form such as "YYYY-MM-DD HH:mm", as settings have it. Words stand in brackets. */
export const formatDate = (date: Date, form: string): string =>
  form.replace(
    tokens,
    (token, words?: string) => words ?? format(date, renamed[token] ?? token, { locale: dateLocale.get() }),
  )
