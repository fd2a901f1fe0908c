import type { Locale } from 'date-fns'
import { observable } from 'mobx'

/** English comes with the date library. */
const others: Record<string, () => Promise<Locale>> = {
  zh: async () => (await import('date-fns/locale/zh-CN')).zhCN,
  'zh-TW': async () => (await import('date-fns/locale/zh-TW')).zhTW,
}

/** Names of months and days, and the day on which weeks begin, as the client's language has them. */
export const dateLocale = observable.box<Locale | undefined>(undefined, { deep: false })

let asked: string | undefined

export async function setDateLanguage(language: string | undefined) {
  asked = language
  const locale = await others[language ?? '']?.()
  if (asked === language) dateLocale.set(locale)
}
