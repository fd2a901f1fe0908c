import { rewriteHashtags, tagPathsOf } from '../../contracts/tags/hashtags/noteHashtags.ts'
import { writeHashtag } from '../../contracts/tags/hashtags/writeHashtag.ts'
import { parseNote } from '../../editor/markdown/parseNote.ts'
import { serializeMarkdown } from '../../editor/markdown/serialize/serializeMarkdown.ts'
import { hasVisibleText } from '../hasVisibleText.ts'
import { type DraftText, savedForm } from './draftState.ts'
import { joinBlocks } from './joinBlocks.ts'

/**
 * The draft with what its note has got since: two people write one shopping list. It stays as it is if both have changed
 * the same block, unless it `holds` there, or if it has open suggestions, whose document lacks all this.
 */
export function withLaterLines(draft: DraftText, note: string, { holds = false } = {}): DraftText {
  const { content, suggested, base } = draft
  if (suggested || base === undefined || base === note || !hasVisibleText(content)) return draft
  if (content === note) return { content, base: note }
  const renamed = withRenamedTags(content, base, note)
  if (renamed !== undefined) return { content: renamed, base: note }
  const joined = joinBlocks(blocksOf(savedForm(base)), blocksOf(content), blocksOf(savedForm(note)), holds)
  return joined?.length ? { content: serializeMarkdown(joined), base: note } : draft
}

/** Without the blank line that an editor shows for an empty note. */
const blocksOf = (markdown: string) => (hasVisibleText(markdown) ? parseNote(markdown) : [])

/**
 * The draft with the new names of its tags, if nothing else in its note has changed: it would bring the former ones back. Returns
 * undefined if this was no renaming.
 */
function withRenamedTags(content: string, base: string, note: string): string | undefined {
  const [before, now] = [base, note].map((text) => {
    const paths: string[] = []
    const rest = rewriteHashtags(text, (path) => `#${paths.push(path)}`)
    return { paths, rest }
  })
  if (!before || before.rest !== now?.rest) return undefined
  const names = new Map(before.paths.map((path, index) => [path, now.paths[index] ?? path]))
  const draftTags = tagPathsOf(content)
  const isRenaming = before.paths.every((path, index) => {
    const name = names.get(path)
    return name === now.paths[index] && (name === path || draftTags.includes(path))
  })
  if (!isRenaming) return undefined
  return rewriteHashtags(content, (path, written) => {
    const name = names.get(path) ?? path
    return name === path ? written : writeHashtag(name)
  })
}
