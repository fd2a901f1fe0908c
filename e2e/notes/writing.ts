import type { Page } from '@playwright/test'
import type { QuenzoStore } from '../../src/stores/notes/QuenzoStore.ts'

/** Calls a procedure from outside the page, as another device would. */
export async function callElsewhere(
  page: Page,
  procedure: string,
  input: object,
): Promise<{ id: string; version: number; shareEncryptedUrl?: string | null; shareToken?: string | null }> {
  const response = await page.request.post(`/trpc/${procedure}?batch=1`, { data: { 0: { json: input } } })
  if (!response.ok()) throw new Error(`${procedure}: ${response.status()} ${await response.text()}`)
  const [answer] = await response.json()
  return answer.result.data.json
}

/** Creates a note on another device and returns its id. */
export async function writeElsewhere(page: Page, content: string) {
  const { id } = await callElsewhere(page, 'note.create', { content })
  return id
}

export const changeElsewhere = (page: Page, { id, content }: { id: string; content: string }) =>
  callElsewhere(page, 'note.update', { id, baseVersion: 1, content })

/** Deletes a note for good. */
export async function deleteElsewhere(page: Page, id: string) {
  await callElsewhere(page, 'note.trash', { id })
  await callElsewhere(page, 'note.purge', { id })
}

/** What the service has, as another device would read it. */
export async function askElsewhere(page: Page, procedure: string, input: object = {}) {
  const inputs = encodeURIComponent(JSON.stringify({ 0: { json: input } }))
  const [answer] = await (await page.request.get(`/trpc/${procedure}?batch=1&input=${inputs}`)).json()
  return answer.result.data.json
}

/** The text that the service has of a note. */
export async function readElsewhere(page: Page, id: string): Promise<string> {
  const { content } = await askElsewhere(page, 'note.get', { id })
  return content
}

/** The page's `QuenzoStore`. */
export const noteStore = (page: Page) =>
  page.waitForFunction(() => {
    const isNoteStore = (found?: object): found is QuenzoStore => found !== undefined && 'upsertNote' in found
    const found = globalThis.store?.instance.QuenzoStore
    return isNoteStore(found) ? found : undefined
  })
