import type { BrowserContext } from '@playwright/test'

/** Lists where the device stores any of these words: storage keys, and "database". */
export async function placesOf(words: RegExp, context: BrowserContext): Promise<string[]> {
  const { origins } = await context.storageState({ indexedDB: true })
  const keys = origins.flatMap(({ localStorage }) => localStorage.filter(({ value }) => words.test(value)))
  const databases = JSON.stringify(origins.map((origin) => ({ ...origin, localStorage: [] })))
  return [...keys.map(({ name }) => name), ...(words.test(databases) ? ['database'] : [])].sort()
}
