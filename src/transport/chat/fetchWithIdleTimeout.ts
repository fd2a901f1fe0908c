import { userFetch } from '../session/ownSession.ts'

interface IdleOptions {
  fetcher?: (url: string, init: RequestInit) => Promise<Response>
  idleMs?: number
}

/** Like `fetch`, but aborts when nothing arrives for too long: neither the head of the answer nor more of its body. */
export async function fetchWithIdleTimeout(
  url: string,
  init: RequestInit,
  { fetcher = userFetch, idleMs = 90_000 }: IdleOptions = {},
): Promise<Response> {
  const controller = new AbortController()
  const { signal } = controller
  const caller = init.signal
  const followCaller = () => controller.abort(caller?.reason)
  let timer: ReturnType<typeof setTimeout> | undefined
  const refresh = () => {
    clearTimeout(timer)
    timer = setTimeout(
      () => controller.abort(new DOMException('AI response timed out', 'TimeoutError')),
      idleMs,
    )
  }
  const cleanup = () => {
    clearTimeout(timer)
    caller?.removeEventListener('abort', followCaller)
  }

  if (caller?.aborted) followCaller()
  else caller?.addEventListener('abort', followCaller, { once: true })
  refresh()
  try {
    const response = await untilAborted(fetcher(url, { ...init, signal }), signal)
    if (!response.body) {
      cleanup()
      return response
    }
    refresh()
    const reader = response.body.getReader()
    const body = new ReadableStream<Uint8Array<ArrayBuffer>>({
      async pull(stream) {
        try {
          const { done, value } = await untilAborted(reader.read(), signal)
          if (done) {
            cleanup()
            stream.close()
            return
          }
          refresh()
          stream.enqueue(value)
        } catch (error) {
          cleanup()
          stream.error(error)
          reader.cancel(error).catch(() => {})
        }
      },
      async cancel(reason) {
        cleanup()
        controller.abort(reason)
        await reader.cancel(reason).catch(() => {})
      },
    })
    const { status, statusText, headers } = response
    return new Response(body, { status, statusText, headers })
  } catch (error) {
    cleanup()
    throw error
  }
}

/** Rejects with the reason of the abort, even where the promise itself ignores the signal. */
function untilAborted<T>(promise: Promise<T>, signal: AbortSignal): Promise<T> {
  return new Promise((resolve, reject) => {
    const abort = () => reject(signal.reason)
    if (signal.aborted) abort()
    else signal.addEventListener('abort', abort, { once: true })
    promise.then(resolve, reject).finally(() => signal.removeEventListener('abort', abort))
  })
}
