import type { Locale } from 'date-fns'
import { observable } from 'mobx'
import { keepTrying } from '../../platform/keepTrying.ts'

/** English is built into `date-fns`. */
const loadLocale: Record<string, () => Promise<Locale>> = {
  zh: async () => (await import('date-fns/locale/zh-CN')).zhCN,
  'zh-TW': async () => (await import('date-fns/locale/zh-TW')).zhTW,
}

interface DateLocale {
  language: string
  /** The `date-fns` locale, which knows the first day of the week. */
  library?: Locale
}

/** The language of dates, observable. */
export const dateLocale = observable.box<DateLocale>({ language: 'en' }, { deep: false })

let requested: string | undefined

export async function setDateLanguage(language = 'en') {
  requested = language
  const load = loadLocale[language]
  const library = load && (await keepTrying(load))
  // Another language may have been chosen while this one was loading.
  if (requested === language) dateLocale.set({ language, library })
}
