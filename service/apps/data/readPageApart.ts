import { once } from 'node:events'
import { Worker } from 'node:worker_threads'
import { DataRefusal } from './DataRefusal.ts'
import type { readPage } from './readPage.ts'

/** Milliseconds. */
const patience = 5000

type Page = ReturnType<typeof readPage>

/** The last page of each installation on its way. Many at once would take the service's memory. */
const reading = new Map<string, Promise<Page>>()

/**
 * Reads a page in a worker with limited time and memory: an App can lead the service to a page that takes minutes, and
 * nobody else would be answered meanwhile.
 */
export async function readPageApart(installationId: string, html: string, address: string): Promise<Page> {
  const before = reading.get(installationId) ?? Promise.resolve()
  const read = () => readInWorker(html, address)
  const page = before.then(read, read)
  reading.set(installationId, page)
  try {
    return await page
  } finally {
    if (reading.get(installationId) === page) reading.delete(installationId)
  }
}

async function readInWorker(html: string, address: string): Promise<Page> {
  const worker = new Worker(new URL('./pageWorker.ts', import.meta.url), {
    workerData: { html, address },
    resourceLimits: { maxOldGenerationSizeMb: 256 },
  })
  // Without a listener, an error after the deadline would end the service.
  worker.on('error', () => undefined)
  try {
    const [page] = await once(worker, 'message', { signal: AbortSignal.timeout(patience) })
    return page
  } catch {
    throw new DataRefusal(422, 'UNREADABLE_PAGE')
  } finally {
    await worker.terminate()
  }
}
