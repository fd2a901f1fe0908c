import type { Database } from '../../database/openDatabase.ts'
import { askForText } from '../models/askForText.ts'
import { unreadPicture } from '../models/ModelMessage.ts'
import { isFromProvider, type ModelServer } from '../models/ModelServer.ts'

const request =
  'Describe this picture for somebody who cannot see it, and write down all text in it. Answer with the description alone.'

const heading = '[What the pictures of this question show]'

interface Conversation {
  database: Database
  conversationId: string
  /** The question to answer. */
  questionId: string
  signal: AbortSignal
}

interface Question {
  id: string
  referencePrompt: string
}

/** Whether its pictures have been described already. */
export const isDescribed = ({ referencePrompt }: Pick<Question, 'referencePrompt'>) =>
  referencePrompt.includes(heading)

/**
 * Lets a model that sees describe a question's pictures to one that doesn't. The description stays with the question, as
 * each costs money and the model reads the whole conversation every time.
 */
export async function describePictures(
  { database, conversationId, questionId, signal }: Conversation,
  seer: ModelServer,
  { id, referencePrompt }: Question,
  urls: readonly string[],
): Promise<string> {
  if (urls.length === 0) return referencePrompt
  const descriptions = await Promise.all(urls.map((url) => describe(seer, url, signal))).catch((error) => {
    // An earlier question has failed for that already.
    if (id !== questionId && isFromProvider(error)) return undefined
    throw error
  })
  if (!descriptions) return [referencePrompt, unreadPicture].filter(Boolean).join('\n\n')
  const described = [referencePrompt, heading, ...descriptions].filter(Boolean).join('\n\n')
  await database
    .updateTable('conversationMessage')
    .set({ referencePrompt: described })
    .where('conversationId', '=', conversationId)
    .where('id', '=', id)
    .execute()
  return described
}

const describe = (seer: ModelServer, url: string, signal: AbortSignal) =>
  askForText(
    seer,
    [
      {
        role: 'user',
        content: [
          { type: 'text', text: request },
          { type: 'image_url', image_url: { url } },
        ],
      },
    ],
    'vision',
    signal,
  )
