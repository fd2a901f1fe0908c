/** Under which a tab keeps the id of its window between two pages. */
export const windowIdKey = 'quenzoWindow'

export const windowLockName = (id: string) => `quenzo-window-${id}`

/** Shows others that this window is open, until its page ends. Web Locks need a secure context. */
export const holdWindowLock = (id: string) =>
  navigator.locks?.request(windowLockName(id), () => new Promise(() => {}))
