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
  for await (const event of readCompletion(await askModel(server, { messages, signal }))) {
    if (event.type === 'text') text += event.text
    if (event.type === 'usage') await server.countUse(feature, event.tokens)
  }
  return text.trim()
}
