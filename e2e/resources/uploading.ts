import type { Page } from '@playwright/test'

interface ChosenFile {
  name: string
  mimeType: string
  buffer: Buffer
}

export const textFile = (name: string): ChosenFile => ({
  name,
  mimeType: 'text/plain',
  buffer: Buffer.from(`This is ${name}`),
})

/** Stores a file from outside the page, as another device would, and returns its id. */
export async function uploadElsewhere(page: Page, file: ChosenFile): Promise<string> {
  const response = await page.request.post('/api/file/upload', { multipart: { file } })
  if (!response.ok()) throw new Error(`Upload: ${response.status()} ${await response.text()}`)
  return (await response.json()).id
}
