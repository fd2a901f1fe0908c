import { keepTrying } from '../../platform/keepTrying.ts'

/** Chromium has no Georgian dates. Undefined in all other languages. */
export let georgian: typeof import('./georgianDates.ts') | undefined

/** Loaded with the texts, so that no date appears in English first. */
export async function loadDates(language: string) {
  if (language === 'ka') georgian ??= await keepTrying(() => import('./georgianDates.ts'))
}
