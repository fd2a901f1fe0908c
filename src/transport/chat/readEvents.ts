/**
 * The events of a streamed answer, each sent as JSON in a "data:" line. Comments, other fields and broken lines carry none.
 * Stopping early cancels the stream.
 */
export async function* readEvents<Event extends { type: string }>(
  body: ReadableStream<Uint8Array<ArrayBuffer>>,
  onData?: () => void,
): AsyncGenerator<Event> {
  for await (const line of linesOf(body, onData)) {
    const event = parseEvent<Event>(line)
    if (event) yield event
  }
}

/** The complete lines of a body. Not `for await` over the body itself, which Safari lacks. */
export async function* linesOf(
  body: ReadableStream<Uint8Array<ArrayBuffer>>,
  onData?: () => void,
): AsyncGenerator<string> {
  const reader = body.pipeThrough(new TextDecoderStream()).getReader()
  let rest = ''
  try {
    for (;;) {
      const { done, value } = await reader.read()
      if (done) return
      onData?.()
      const lines = (rest + value).split('\n')
      rest = lines.pop() ?? ''
      yield* lines
    }
  } finally {
    // After an error event, the rest of the answer is of no use.
    await reader.cancel().catch(() => {})
  }
}

function parseEvent<Event>(line: string): Event | undefined {
  const text = line.trim()
  if (!text.startsWith('data:')) return undefined
  try {
    const event = JSON.parse(text.slice('data:'.length))
    return typeof event === 'object' && event !== null ? event : undefined
  } catch {
    return undefined
  }
}
