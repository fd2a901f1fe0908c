import superjson, { type SuperJSONResult } from 'superjson'
import { vi } from 'vitest'

/** A method type, so that each answer may declare the input of its own procedure. */
type Answer = { answer(input: unknown): unknown }['answer']

/**
 * Mocks the service's procedures and returns the list of calls. An answer that throws is an error response, with
 * the error's cause as its code; a procedure without an answer fails like a lost connection.
 */
export function fakeProcedures(answers: Record<string, Answer>) {
  const calls: [procedure: string, input: unknown][] = []

  async function answer(procedure: string, json?: SuperJSONResult) {
    const input = json ? superjson.deserialize(json) : undefined
    calls.push([procedure, input])
    try {
      return { result: { data: superjson.serialize(await answers[procedure]?.(input)) } }
    } catch (error) {
      const { message, cause = 'BAD_REQUEST' } = error instanceof Error ? error : new Error(String(error))
      return { error: superjson.serialize({ message, code: -32000, data: { code: cause } }) }
    }
  }

  vi.stubGlobal('fetch', async (address: string, { body }: RequestInit = {}) => {
    const url = new URL(address, window.location.href)
    const procedures = url.pathname.replace('/trpc/', '').split(',')
    const inputs = JSON.parse(body ? String(body) : (url.searchParams.get('input') ?? '{}'))
    if (procedures.some((procedure) => !answers[procedure])) throw new TypeError('Failed to fetch')
    return Response.json(await Promise.all(procedures.map((name, index) => answer(name, inputs[index]))))
  })
  return calls
}

/** Makes the answers to all later requests name the time of a service behind whose clock the device's is ahead. */
export function setClockAhead(milliseconds: number) {
  const answer = fetch
  vi.stubGlobal('fetch', async (address: string, init?: RequestInit) => {
    const response = await answer(address, init)
    response.headers.set('date', new Date(Date.now() - milliseconds).toUTCString())
    return response
  })
}
