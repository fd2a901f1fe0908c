import type { BrowserContext } from '@playwright/test'

/**
 * Lists where the device stores any of these words: storage keys, "database", and "tab" for what tabs store. It says "copy" if only
 * the copy for crashes still has them.
 */
export async function placesOf(words: RegExp, context: BrowserContext): Promise<string[]> {
  const { origins } = await context.storageState({ indexedDB: true })
  const keys = origins.flatMap(({ localStorage }) => localStorage.filter(({ value }) => words.test(value)))
  const stored = Map.groupBy(
    // The types of the framework lack the databases.
    origins.flatMap((origin): { name: string }[] => ({ indexedDB: [], ...origin }).indexedDB),
    ({ name }) => (name === 'quenzo-unsent' ? 'copy' : 'database'),
  )
  const isIn = (place: 'copy' | 'database') => words.test(JSON.stringify(stored.get(place) ?? []))
  const tabs = await Promise.all(
    context.pages().map((page) => page.evaluate(() => JSON.stringify({ ...sessionStorage }))),
  )
  return [
    ...keys.map(({ name }) => name).sort(),
    ...(isIn('database') ? ['database'] : []),
    ...(keys.length === 0 && isIn('copy') ? ['copy'] : []),
    ...(words.test(tabs.join()) ? ['tab'] : []),
  ]
}
