import { once } from 'node:events'
import { Worker } from 'node:worker_threads'
import { DataRefusal } from './DataRefusal.ts'
import type { readPage } from './readPage.ts'

/** Milliseconds. */
const patience = 5000

/**
 * Reads a page in a worker with limited time and memory: an App can lead the service to a page that takes minutes, and
 * nobody else would be answered meanwhile.
 */
export async function readPageApart(html: string, address: string): Promise<ReturnType<typeof readPage>> {
  const worker = new Worker(new URL('./pageWorker.ts', import.meta.url), {
    workerData: { html, address },
    resourceLimits: { maxOldGenerationSizeMb: 512 },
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
