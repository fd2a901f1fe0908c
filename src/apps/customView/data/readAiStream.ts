import { linesOf } from '../../../transport/chat/readEvents.ts'

/** In characters. */
const longestText = 128_000

/** Reads a response with one JSON record per line. The last record has the whole text. */
export async function readAiStream(
  { body }: Response,
  onChunk: (text: string) => void,
): Promise<{ text: string }> {
  if (!body) throw new Error('AI_STREAM_UNAVAILABLE')
  let text = ''
  let isDone = false

  function read(line: string) {
    const record = JSON.parse(line)
    if (record?.type === 'text-delta' && typeof record.delta === 'string') {
      text = (text + record.delta).slice(0, longestText)
      onChunk(record.delta)
    } else if (record?.type === 'done' && typeof record.text === 'string') {
      text = record.text
      isDone = true
    } else throw new Error('INVALID_AI_STREAM')
  }

  for await (const line of linesOf(body)) if (line) read(line)
  if (!isDone) throw new Error('AI_STREAM_INTERRUPTED')
  return { text }
}
