import type { AiCommandEvent } from '../../../contracts/ai/editorCommand.ts'
import { sleep } from '../../../platform/sleep.ts'

/** Characters of an answer that are shown at once, and the milliseconds until there are more. */
const [portion, pause] = [400, 80]

/**
 * Hands on the events of an answer no faster than the note can show them. After a pause of the network much of it arrives at
 * once, and drawing all of that in one go would hold up keys and scrolling.
 */
export async function* inPortions(events: AsyncIterable<AiCommandEvent>): AsyncGenerator<AiCommandEvent> {
  let length = 0
  for await (const event of events) {
    yield event
    if (event.type === 'text-delta') length += event.delta.length
    if (length < portion) continue
    length = 0
    await sleep(pause)
  }
}
