import { setTimeout } from 'node:timers/promises'
import type { ModelMessage } from '../ModelMessage.ts'
import { answerOf, type DemoStep } from './demoAnswer.ts'
import { demoPicture } from './demoPicture.ts'
import { demoVector } from './demoVector.ts'

interface DemoRequest {
  messages: ModelMessage[]
  tools?: unknown[]
}

/** Milliseconds before the first word. Real models think that long at least. */
const thinking = 500

/** The demo model's server: it speaks the same interface as all others, inside this process. */
export const demoFetch: typeof fetch = async (address, init = {}) => {
  const path = new URL(String(address)).pathname
  if (path.endsWith('/audio/transcriptions')) {
    return Response.json({ text: 'These are the words of a demo model, which hears nothing.' })
  }
  const request = JSON.parse(String(init.body))
  if (path.endsWith('/images/generations')) {
    return Response.json({ data: [{ b64_json: (await demoPicture(request.prompt)).toString('base64') }] })
  }
  if (path.endsWith('/embeddings')) {
    const texts: string[] = request.input
    return Response.json({ data: texts.map((text, index) => ({ index, embedding: demoVector(text) })) })
  }
  return answer(request, init.signal ?? undefined)
}

async function answer(request: DemoRequest, signal?: AbortSignal): Promise<Response> {
  const { status, wait = thinking, steps } = answerOf(request.messages, request.tools !== undefined)
  if (status)
    return Response.json({ error: { message: `The demo model refuses with ${status}.` } }, { status })
  await setTimeout(wait, undefined, { signal })
  const events = eventsOf(steps, signal)
  const body = new ReadableStream<string>({
    async pull(controller) {
      const { done, value } = await events.next()
      if (done) controller.close()
      else controller.enqueue(value)
    },
  })
  return new Response(body.pipeThrough(new TextEncoderStream()), {
    headers: { 'content-type': 'text/event-stream' },
  })
}

async function* eventsOf(steps: Iterable<DemoStep>, signal?: AbortSignal): AsyncGenerator<string> {
  for (const { delta, pause, isBroken } of steps) {
    if (pause) await setTimeout(pause, undefined, { signal })
    if (isBroken) throw new Error('The demo model has broken the connection.')
    yield `data: ${JSON.stringify({ choices: [{ delta }] })}\n\n`
  }
  yield 'data: [DONE]\n\n'
}
