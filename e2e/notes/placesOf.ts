import type { BrowserContext } from '@playwright/test'

/** Lists where the device stores any of these words: storage keys, "database", and "tab" for what tabs store. */
export async function placesOf(words: RegExp, context: BrowserContext): Promise<string[]> {
  const { origins } = await context.storageState({ indexedDB: true })
  const keys = origins.flatMap(({ localStorage }) => localStorage.filter(({ value }) => words.test(value)))
  const databases = JSON.stringify(origins.map((origin) => ({ ...origin, localStorage: [] })))
  const tabs = await Promise.all(
    context.pages().map((page) => page.evaluate(() => JSON.stringify({ ...sessionStorage }))),
  )
  return [
    ...keys.map(({ name }) => name).sort(),
    ...(words.test(databases) ? ['database'] : []),
    ...(words.test(tabs.join()) ? ['tab'] : []),
  ]
}
