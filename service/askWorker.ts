import { once } from 'node:events'
import { Worker } from 'node:worker_threads'

/**
 * Runs a file in a thread of its own, and returns its first message. Rejects if it fails, or needs more time (in
 * milliseconds) or memory than it may have: nobody else would be answered meanwhile, or the service would end.
 */
export async function askWorker<Answer>(file: URL, workerData: unknown, patience: number): Promise<Answer> {
  const worker = new Worker(file, { workerData, resourceLimits: { maxOldGenerationSizeMb: 256 } })
  // Without a listener, an error after the deadline would end the service.
  worker.on('error', () => undefined)
  try {
    const [answer] = await once(worker, 'message', { signal: AbortSignal.timeout(patience) })
    return answer
  } finally {
    await worker.terminate()
  }
}
