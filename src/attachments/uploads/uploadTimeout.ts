/** Milliseconds without progress after which the connection counts as dead. */
const patience = 90_000

/** Bytes per millisecond. A service that keeps its files elsewhere answers only when it has passed them on. */
const storingSpeed = 1000

/** The uploads that are running, with the sizes of their files. */
const running = new Map<XMLHttpRequest, number>()
let timer: ReturnType<typeof setTimeout> | undefined
let timeouts = 0

/** How often the connection counted as dead since the page was loaded. */
export const countTimeouts = () => timeouts

/** Progress of one upload extends the time of all, since the others may wait for its connection. */
function restart() {
  clearTimeout(timer)
  if (running.size === 0) return
  timer = setTimeout(
    () => {
      timeouts += 1
      for (const request of running.keys()) request.abort()
    },
    patience + Math.max(...running.values()) / storingSpeed,
  )
}

/** Aborts an upload on a dead connection, which reports no error by itself. Call it before the request is sent. */
export function abortWhenStuck(request: XMLHttpRequest, size: number) {
  running.set(request, size)
  restart()
  request.upload.addEventListener('progress', restart)
  request.addEventListener('loadend', () => {
    running.delete(request)
    restart()
  })
}
