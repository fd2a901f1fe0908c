const queues = new Map<string, Promise<unknown>>()

/** Runs one task per name at a time, across tabs where the browser has locks, else within this page. */
export function withLock<Result>(name: string, task: () => Promise<Result>): Promise<Result> {
  // Web Locks need a secure context.
  if (navigator.locks) return navigator.locks.request(name, task)
  const result = (queues.get(name) ?? Promise.resolve()).then(task)
  queues.set(
    name,
    result.catch(() => {}),
  )
  return result
}
