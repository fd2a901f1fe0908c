import { askChatModel } from './models/askChatModel.ts'
import type { Owner } from './models/findModels.ts'
import { emojiPrompt } from './models/helperPrompts.ts'

const mostEmoji = 12

const emoji = /\p{RGI_Emoji}/gv

/** Emoji that stand for a tag. */
export async function suggestEmoji(owner: Owner, name: string, modelId?: string): Promise<string[]> {
  const question = `${emojiPrompt} ${name.slice(0, 255)}`
  const answer = await askChatModel(owner, [{ role: 'user', content: question }], modelId)
  return [...new Set(answer.match(emoji))].slice(0, mostEmoji)
}
