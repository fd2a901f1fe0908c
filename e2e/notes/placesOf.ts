import type { BrowserContext } from '@playwright/test'

/** Names the places on the device that hold any of these words: keys of the storage, and "database". */
export async function placesOf(words: RegExp, context: BrowserContext): Promise<string[]> {
  const { origins } = await context.storageState({ indexedDB: true })
  const keys = origins.flatMap(({ localStorage }) => localStorage.filter(({ value }) => words.test(value)))
  const databases = JSON.stringify(origins.map((origin) => ({ ...origin, localStorage: [] })))
  return [...keys.map(({ name }) => name), ...(words.test(databases) ? ['database'] : [])].sort()
}
