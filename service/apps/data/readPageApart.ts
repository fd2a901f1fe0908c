import { askWorker } from '../../askWorker.ts'
import { DataRefusal } from './DataRefusal.ts'
import type { readPage } from './readPage.ts'

/** Milliseconds. */
const patience = 5000

type Page = ReturnType<typeof readPage>

/** The last page of each installation on its way. Many at once would take the service's memory. */
const reading = new Map<string, Promise<Page>>()

/**
 * Reads a page in a worker: an App can lead the service to one that takes minutes.
 */
export async function readPageApart(installationId: string, html: string, address: string): Promise<Page> {
  const before = reading.get(installationId) ?? Promise.resolve()
  const read = () =>
    askWorker<Page>(new URL('./pageWorker.ts', import.meta.url), { html, address }, patience).catch(() => {
      throw new DataRefusal(422, 'UNREADABLE_PAGE')
    })
  const page = before.then(read, read)
  reading.set(installationId, page)
  try {
    return await page
  } finally {
    if (reading.get(installationId) === page) reading.delete(installationId)
  }
}
