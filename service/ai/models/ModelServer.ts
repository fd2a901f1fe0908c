import type { AiCapabilities } from '../../../src/contracts/ai/models.ts'
import { limitBody } from '../../http/limitBody.ts'
import { logError } from '../../http/logError.ts'
import { AddressRefused } from '../../http/mayBeCalled.ts'

/** A model, and how to reach the server that runs it. */
export interface ModelServer {
  /** What clients name it by. */
  id: string
  name: string
  /** The name of the connection, for the menu of models. */
  connection: string
  provider: string
  modelKey: string
  capabilities: AiCapabilities
  baseURL: string
  key: string
  /** The demo model answers inside this process. */
  fetch: typeof fetch
  /** Adds a call to the user's sums of the month. */
  countUse: (feature: string, tokens: number) => Promise<void>
}

/** A server has refused, in its own words. */
export class ModelRefusal extends Error {
  /** The HTTP status, or 0 where the server can't be reached. */
  readonly status: number

  constructor(status: number, message: string) {
    // The client signs people out at this word.
    super(message.replaceAll('Unauthorized', 'Not authorized'))
    this.status = status
  }
}

/** Why an answer can end before it is whole, in the words of the usual interface, and what users read of it. */
const earlyEnds = {
  length: 'The model reached its length limit before the end of its answer.',
  content_filter: "The provider's filter stopped this answer.",
}

export type EarlyEnd = keyof typeof earlyEnds

export const isEarlyEnd = (reason: unknown): reason is EarlyEnd =>
  Object.keys(earlyEnds).includes(String(reason))

/** An answer has ended too early. What has arrived of it can still be of use. */
export class CutOff extends ModelRefusal {
  readonly reason: EarlyEnd

  constructor(reason: EarlyEnd) {
    super(502, earlyEnds[reason])
    this.reason = reason
  }
}

/** The provider's failure, and not one of this service. */
export const isFromProvider = (error: unknown) =>
  error instanceof ModelRefusal || (error instanceof Error && error.name === 'TimeoutError')

/** What users read of a failed call: the provider's own words, if it sent any. */
export const failureText = (error: unknown, otherwise = 'The model did not answer. Please try again.') =>
  error instanceof ModelRefusal ? error.message : otherwise

/** The same for an answer that comes in pieces, whose end nobody else handles: logs failures of this service. */
export function explain(error: unknown): string {
  if (isFromProvider(error)) return failureText(error)
  logError(error)
  return 'The service failed. Please try again.'
}

/** Bytes. People connect any server, and one that never stops would fill the memory of the service. */
const mostBytes = 20_000_000

/** Bytes of a picture, or of an answer that comes word by word. */
export const mostBytesOfWork = 100_000_000

/** Calls a path of the usual interface. Rejects with the server's own sentence. */
export function callModelServer(
  { baseURL, key, fetch }: ModelServer,
  path: string,
  init: RequestInit,
  most = mostBytes,
): Promise<Response> {
  const headers = new Headers(init.headers)
  headers.set('authorization', `Bearer ${key}`)
  return callProvider(`${baseURL.replace(/(?<!\/)\/+$/, '')}${path}`, { ...init, headers }, fetch, most)
}

/** Calls any provider. Rejects with its own sentence. */
export async function callProvider(
  address: string,
  init: RequestInit,
  fetchProvider = fetch,
  most = mostBytes,
): Promise<Response> {
  const response = await fetchProvider(address, { ...init, redirect: 'error' }).catch((error) => {
    if (init.signal?.aborted) throw error
    const words = error instanceof AddressRefused ? error.message : 'The provider cannot be reached.'
    throw new ModelRefusal(0, words)
  })
  const tooLong = () => new ModelRefusal(502, 'The answer of the provider is too long.')
  if (response.ok) return limitBody(response, most, tooLong)
  const text = await limitBody(response, mostBytes, tooLong)
    .text()
    .catch(() => '')
  throw new ModelRefusal(response.status, wordsIn(text) || `The provider answered ${response.status}.`)
}

/** Servers wrap their sentence in different ways, or answer with a page. */
function wordsIn(text: string): string {
  const words = sentenceIn(text) ?? (text.trimStart().startsWith('<') ? '' : text.trim())
  return words.slice(0, 500)
}

function sentenceIn(text: string): string | undefined {
  try {
    // Some servers put it in a list.
    const { error, message, detail } = [JSON.parse(text)].flat()[0] ?? {}
    const places = [error?.message, error?.detail, error, message, detail?.error, detail]
    return places.find((words) => typeof words === 'string' && words)
  } catch {
    return undefined
  }
}
