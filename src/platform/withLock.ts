const queues = new Map<string, Promise<unknown>>()

/**
 * Runs one task per name at a time, across tabs where the browser has locks, else within this page. Phones suspend tabs that hold
 * a lock: after `patience` milliseconds, the task runs without it.
 */
export async function withLock<Result>(
  name: string,
  task: () => Promise<Result>,
  patience?: number,
): Promise<Result> {
  // Web Locks need a secure context.
  if (!navigator.locks) return inQueue(name, task)
  if (patience === undefined) return navigator.locks.request(name, task)
  // This page is awake: its own tasks still wait for each other.
  return inQueue(name, () => {
    const signal = AbortSignal.timeout(patience)
    return navigator.locks.request(name, { signal }, task).catch((error) => {
      if (error !== signal.reason) throw error
      return task()
    })
  })
}

/** Runs one task per name at a time in this page. */
export function inQueue<Result>(name: string, task: () => Promise<Result>): Promise<Result> {
  const result = (queues.get(name) ?? Promise.resolve()).then(task)
  const end = result.then(
    () => {},
    () => {},
  )
  queues.set(name, end)
  void end.then(() => {
    if (queues.get(name) === end) queues.delete(name)
  })
  return result
}
