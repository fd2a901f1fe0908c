import { askModel } from './askModel.ts'
import type { ModelMessage } from './ModelMessage.ts'
import type { ModelServer } from './ModelServer.ts'
import { readCompletion } from './readCompletion.ts'

/** A short request whose answer is only of use as a whole. */
export async function askForText(
  server: ModelServer,
  messages: ModelMessage[],
  feature: string,
  signal?: AbortSignal,
): Promise<string> {
  let text = ''
  const answer = await askModel(server, { messages, signal })
  for await (const event of readCompletion(server, answer, feature)) {
    if (event.type === 'text') text += event.text
  }
  return text.trim()
}
