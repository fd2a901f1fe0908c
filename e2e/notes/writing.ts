import type { Page } from '@playwright/test'
import type { QuenzoStore } from '../../src/startup/stores/notes/QuenzoStore.ts'

/** Has a note from another device. */
export async function writeElsewhere(page: Page, content: string) {
  const response = await page.request.post('/trpc/note.create?batch=1', {
    data: { 0: { json: { content } } },
  })
  if (!response.ok()) throw new Error(`Not written: ${response.status()} ${await response.text()}`)
}

/** Where the application keeps what people are writing. Journeys write there until a composer does. */
export const noteStore = (page: Page) =>
  page.waitForFunction(() => {
    const isNoteStore = (found?: object): found is QuenzoStore => found !== undefined && 'upsertNote' in found
    const found = globalThis.store?.instance.QuenzoStore
    return isNoteStore(found) ? found : undefined
  })
