import { observable, runInAction } from 'mobx'
import { translations } from './translations.ts'

/** The language of the texts that people see. Observable, since many components show a date without any text. */
export const shownLanguage = observable.box('en')

translations.on('languageChanged', () =>
  runInAction(() => shownLanguage.set(translations.resolvedLanguage ?? 'en')),
)

/** For `Intl`, which would otherwise take the browser's own language for those that it doesn't know. */
export const intlLanguages = () => [shownLanguage.get(), 'en']
