const queues = new Map<string, Promise<unknown>>()

/** Runs one task per name at a time, across tabs where the browser has locks, else within this page. */
export function withLock<Result>(name: string, task: () => Promise<Result>): Promise<Result> {
  // Web Locks need a secure context.
  return navigator.locks ? navigator.locks.request(name, task) : inQueue(name, task)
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
