/** Milliseconds without data after which an answer counts as lost. */
const patience = 20_000

/**
 * A signal that aborts with its parent, or when `refresh` was not called for too long. The first wait is longer by `sending`,
 * the milliseconds that the request needs: nobody can answer it before. Call `cleanup` at the end.
 */
export function createIdleAbortSignal(parent?: AbortSignal, sending = 0) {
  const controller = new AbortController()
  const followParent = () => controller.abort(parent?.reason)
  let timer: ReturnType<typeof setTimeout> | undefined
  const waitFor = (time: number) => {
    clearTimeout(timer)
    timer = setTimeout(() => {
      idle.hasTimedOut = true
      controller.abort(new DOMException('AI response timed out', 'TimeoutError'))
    }, time)
  }
  const idle = {
    signal: controller.signal,
    hasTimedOut: false,
    refresh: () => waitFor(patience),
    cleanup() {
      clearTimeout(timer)
      parent?.removeEventListener('abort', followParent)
    },
  }
  if (parent?.aborted) followParent()
  else parent?.addEventListener('abort', followParent, { once: true })
  waitFor(patience + sending)
  return idle
}
