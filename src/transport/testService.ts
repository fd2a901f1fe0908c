import { vi } from 'vitest'

interface RecordedRequest {
  path: string
  body: unknown
}

type Answer = object | null | (() => Promise<Response>)

export const jsonAnswer = (value: object | null, status = 200) =>
  new Response(JSON.stringify(value), { status, headers: { 'content-type': 'application/json' } })

/** Mocks `fetch` with an answer per path and returns the list of requests. Other paths fail like a lost connection. */
export function fakeService(answers: Record<string, Answer>): RecordedRequest[] {
  const requests: RecordedRequest[] = []
  vi.stubGlobal('fetch', async (target: string | URL, init?: RequestInit) => {
    const path = new URL(target, window.location.href).pathname
    requests.push({ path, body: init?.body ? JSON.parse(String(init.body)) : undefined })
    const answer = answers[path]
    if (answer === undefined) throw new TypeError(`No connection to ${path}`)
    return typeof answer === 'function' ? answer() : jsonAnswer(answer)
  })
  return requests
}
