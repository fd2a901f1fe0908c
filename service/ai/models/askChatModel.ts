import { TRPCError } from '@trpc/server'
import { askForText } from './askForText.ts'
import { findChatModel, noChatModel, type Owner } from './findModels.ts'
import { inWords } from './inWords.ts'
import type { ModelMessage } from './ModelMessage.ts'

/** How much of a note a model reads for a suggestion. */
export const longestNote = 24_000

export async function requireChatModel({ database, userId, settings }: Owner) {
  const model = await findChatModel(database, userId, settings)
  if (model) return model
  throw new TRPCError({ code: 'PRECONDITION_FAILED', message: noChatModel })
}

/** A short question to the user's own model. Rejects with a text for the user. */
export async function askChatModel(owner: Owner, messages: ModelMessage[]): Promise<string> {
  const model = await requireChatModel(owner)
  return inWords(askForText(model, messages, 'chat'))
}
