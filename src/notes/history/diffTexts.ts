export type DiffRun = readonly [kind: -1 | 0 | 1, text: string]

let worker: Worker | undefined
let lastId = 0

/**
 * The differences between two texts, in runs of deleted (-1), unchanged (0) and inserted (1) words. In a worker: those of
 * two long texts can take most of a second.
 */
export function diffTexts(before: string, after: string): Promise<DiffRun[]> {
  worker ??= new Worker(new URL('./diffWorker.ts', import.meta.url), { type: 'module' })
  const current = worker
  const id = ++lastId
  return new Promise((resolve, reject) => {
    const listening = new AbortController()
    const { signal } = listening
    const onMessage = ({ data }: MessageEvent<{ id: number; runs: DiffRun[] }>) => {
      if (data.id !== id) return
      listening.abort()
      resolve(data.runs)
    }
    const onError = (event: ErrorEvent) => {
      listening.abort()
      if (worker === current) worker = undefined
      reject(new Error(event.message || 'The differences could not be worked out'))
    }
    current.addEventListener('message', onMessage, { signal })
    current.addEventListener('error', onError, { signal })
    current.postMessage({ id, before, after })
  })
}
