import { tagPathsOf } from '../../src/contracts/tags/hashtags/noteHashtags.ts'
import { readTagTree } from '../tags/tagTree.ts'
import { askChatModel, longestNote } from './models/askChatModel.ts'
import type { Owner } from './models/findModels.ts'
import { tagPrompt } from './models/helperPrompts.ts'

const mostTags = 12

/** Tags that fit a note and that it does not have, each with its "#". Those that the user has come first. */
export async function suggestTags(owner: Owner, content: string, modelId?: string): Promise<string[]> {
  const own = (await readTagTree(owner.database, owner.userId)).map(({ path }) => path)
  const question = `${tagPrompt}\n${own.slice(0, 300).join(', ')}\n\n<Note>\n${content.slice(0, longestNote)}\n</Note>`
  const answer = await askChatModel(owner, [{ role: 'user', content: question }], modelId)
  const known = new Set(tagPathsOf(content).map((path) => path.toLowerCase()))
  const paths = answer
    .split(/[\n,，、،]/)
    .map((line) =>
      line
        // The mark of a list goes, and the number that a tag begins with stays.
        .replace(/^\s*(?:[-*•]\s*|\d+[.)]\s+)?#?/, '')
        .trim()
        .replace(/\s+/g, '-'),
    )
    .map((name) => own.find((path) => path.toLowerCase() === name.toLowerCase()) ?? name)
    .filter((path) => {
      const isNew = !known.has(path.toLowerCase())
      known.add(path.toLowerCase())
      // Some signs would end the tag.
      return isNew && tagPathsOf(`#${path}`)[0] === path
    })
  const isOwn = (path: string) => own.includes(path)
  return [...paths.filter(isOwn), ...paths.filter((path) => !isOwn(path))]
    .slice(0, mostTags)
    .map((path) => `#${path}`)
}
