import { TRPCError } from '@trpc/server'
import { askForText } from './askForText.ts'
import { chatModelIsGone, findChatModel, hasChatModel, noChatModel, type Owner } from './findModels.ts'
import { inWords } from './inWords.ts'
import type { ModelMessage } from './ModelMessage.ts'

/** How much of a note a model reads for a suggestion. */
export const longestNote = 24_000

/** The model that a request names, or the default one. */
export async function requireChatModel({ database, userId, settings }: Owner, id?: string) {
  const model = await findChatModel(database, userId, settings, id)
  if (model) return model
  const hasOther = id && (await hasChatModel(database, userId, settings))
  throw new TRPCError({ code: 'PRECONDITION_FAILED', message: hasOther ? chatModelIsGone : noChatModel })
}

/** A short question to the user's own model. Rejects with a text for the user. */
export async function askChatModel(owner: Owner, messages: ModelMessage[], id?: string): Promise<string> {
  const model = await requireChatModel(owner, id)
  return inWords(askForText(model, messages, 'chat'))
}
