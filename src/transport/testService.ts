import { vi } from 'vitest'

interface SeenRequest {
  path: string
  body: unknown
}

type Answer = object | null | (() => Promise<Response>)

export const jsonAnswer = (value: object | null, status = 200) =>
  new Response(JSON.stringify(value), { status, headers: { 'content-type': 'application/json' } })

/** Stands in for the service: answers by path, keeps what it was asked, and knows nothing else. */
export function fakeService(answers: Record<string, Answer>): SeenRequest[] {
  const requests: SeenRequest[] = []
  vi.stubGlobal('fetch', async (target: string | URL, init?: RequestInit) => {
    const path = new URL(target, window.location.href).pathname
    requests.push({ path, body: init?.body ? JSON.parse(String(init.body)) : undefined })
    const answer = answers[path]
    if (answer === undefined) throw new TypeError(`No connection to ${path}`)
    return typeof answer === 'function' ? answer() : jsonAnswer(answer)
  })
  return requests
}
