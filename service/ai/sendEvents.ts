import { once } from 'node:events'
import type { ServerResponse } from 'node:http'
import { answerJson } from '../http/answers.ts'
import { explain, ModelRefusal } from './models/ModelServer.ts'

/** Milliseconds. A client gives up after 20 s of silence, but a model may load for minutes. */
const [longestWaitForHead, heartbeat, longestWaitForReader] = [5000, 10_000, 20_000]

export const refuse = (response: ServerResponse, status: number, error: string, message: string) =>
  answerJson(response, status, { error, message })

/**
 * Streams an answer. Never rejects. Until the head is sent, a refusal keeps its meaning as a status. If the reader leaves, the
 * answer is aborted, unless it is stored for their return.
 */
export async function sendEvents(
  events: AsyncGenerator<{ type: string }>,
  response: ServerResponse,
  controller: AbortController,
  { isStored = false } = {},
) {
  const sendHead = () => {
    if (response.headersSent) return
    // A proxy would keep words and heartbeats back until it has some kilobytes, and the client gives up in silence.
    response.writeHead(200, { 'content-type': 'text/event-stream; charset=utf-8', 'x-accel-buffering': 'no' })
  }
  const head = setTimeout(() => {
    sendHead()
    response.write(': the model is loading\n\n')
  }, longestWaitForHead)
  const beat = setInterval(() => response.headersSent && response.write(': still there\n\n'), heartbeat)
  const reader = new AbortController()
  const leave = () => {
    reader.abort()
    if (!isStored) controller.abort()
  }
  response.once('close', leave)
  // The reader may have left while the question was stored. "Stop" finds no running answer then.
  if (response.closed) controller.abort()
  const isOver = AbortSignal.any([reader.signal, controller.signal])
  try {
    for await (const event of events) {
      if (reader.signal.aborted) continue
      sendHead()
      const isTaken = response.write(`data: ${JSON.stringify(event)}\n\n`)
      if (isTaken) continue
      // A phone that sleeps takes nothing, and its connection stays open.
      const patience = setTimeout(() => response.destroy(), longestWaitForReader)
      await once(response, 'drain', { signal: isOver }).catch(() => {})
      clearTimeout(patience)
    }
    sendHead()
    response.end('data: [DONE]\n\n')
  } catch (error) {
    // After a usual end, the reader would take half an answer for a whole one.
    if (controller.signal.aborted) response.destroy()
    else {
      const { status, code, message } = refusalOf(error)
      const event = { type: 'error', errorText: message, status }
      if (response.headersSent) response.end(`data: ${JSON.stringify(event)}\n\n`)
      else refuse(response, status, code, message)
    }
  } finally {
    clearTimeout(head)
    clearInterval(beat)
    response.off('close', leave)
  }
}

function refusalOf(error: unknown) {
  const status = error instanceof ModelRefusal ? error.status : 0
  const message = explain(error)
  if (status === 401 || status === 403) return { status: 403, code: 'ai_provider_forbidden', message }
  if (status === 402 || status === 429) return { status: 429, code: 'ai_quota_exceeded', message }
  return { status: 502, code: 'ai_provider_failed', message }
}
