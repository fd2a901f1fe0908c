import { intlLanguages, shownLanguage } from './shownLanguage.ts'

let latest: { language: string; collator: Intl.Collator } | undefined

/** For sorting names as people expect in the chosen language: Swedes look for "Ö" after "Z", Germans beside "O", and everybody 10 after 2. */
export function compareNames(a: string, b: string): number {
  const language = shownLanguage()
  // Cached, because creating one takes longer than comparing thousands of names.
  if (latest?.language !== language)
    latest = { language, collator: new Intl.Collator(intlLanguages(), { numeric: true }) }
  return latest.collator.compare(a, b)
}
