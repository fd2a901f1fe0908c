import type { AiWritingPart, AiWritingRequest } from '../../contracts/ai/writing.ts'
import { trpcUrl } from '../apiOrigin.ts'
import { userFetch } from '../session/ownSession.ts'
import { linesOf } from './readEvents.ts'

/**
 * Calls `ai.writing`, the one procedure that answers in pieces. The library's own link for that would load before the
 * sign-in screen, with all that the library has.
 */
export async function* streamWriting(
  request: AiWritingRequest,
  signal: AbortSignal,
): AsyncGenerator<AiWritingPart> {
  const response = await userFetch(`${trpcUrl()}/ai.writing?batch=1`, {
    method: 'POST',
    headers: { 'content-type': 'application/json', 'trpc-accept': 'application/jsonl' },
    body: JSON.stringify({ 0: { json: request } }),
    signal,
  })
  if (!response.body) return
  for await (const line of linesOf(response.body)) {
    const value = valueIn(line)
    if (value?.error?.message) throw new Error(value.error.message)
    if (value?.type === 'text-delta' || value?.type === 'error') yield value
  }
}

/** Each line holds one value: of the procedure, or of what stands around it. Empty lines say that it still runs. */
function valueIn(line: string) {
  if (!line.trim()) return undefined
  const { json } = JSON.parse(line)
  return Array.isArray(json) ? json[2]?.[0]?.[0] : undefined
}
