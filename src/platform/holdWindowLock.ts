import { answerOtherWindows } from './askOpenWindows.ts'

/** Under which a tab keeps the id of its window between two pages. */
export const windowIdKey = 'quenzoWindow'

export const windowLockName = (id: string) => `quenzo-window-${id}`

/** Shows others that this window is open, until its page ends. */
export function holdWindowLock(id: string) {
  const name = windowLockName(id)
  if (navigator.locks) void navigator.locks.request(name, () => new Promise(() => {}))
  else answerOtherWindows(name)
}
