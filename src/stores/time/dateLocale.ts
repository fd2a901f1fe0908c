import type { Locale } from 'date-fns'
import { observable } from 'mobx'

/** English comes with the date library. */
const others: Record<string, () => Promise<Locale>> = {
  zh: async () => (await import('date-fns/locale/zh-CN')).zhCN,
  'zh-TW': async () => (await import('date-fns/locale/zh-TW')).zhTW,
}

interface DateLocale {
  language: string
  /** What the date library calls it. It says on which day weeks begin. */
  library?: Locale
}

/** The client's language, as far as dates are concerned. */
export const dateLocale = observable.box<DateLocale>({ language: 'en' }, { deep: false })

let asked: string | undefined

export async function setDateLanguage(language = 'en') {
  asked = language
  const library = await others[language]?.()
  if (asked === language) dateLocale.set({ language, library })
}
