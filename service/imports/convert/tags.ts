import { composed } from '../../../src/contracts/composed.ts'
import { hashtagWord, longestTagPath } from '../../../src/contracts/tags/hashtags/hashtags.ts'
import { tagPathsOf } from '../../../src/contracts/tags/hashtags/noteHashtags.ts'
import { writeHashtag } from '../../../src/contracts/tags/hashtags/writeHashtag.ts'
import type { FolderMode } from '../../../src/contracts/transfer/importJob.ts'

const tagWords = new RegExp(hashtagWord, 'g')

/** Converts a name to one level of a tag path. */
const tagName = (name: string) =>
  (composed(name).match(tagWords) ?? []).join('-').replace(/^-+(?=.)|(?<=.)-+$/g, '')

const tagPath = (names: readonly string[]) => names.map(tagName).filter(Boolean).join('/')

/** Returns the tags for a note's folders. */
export function folderTags(folders: readonly string[], mode: FolderMode, root: string | null): string[] {
  if (mode === 'FLATTEN') return folders.map((folder) => tagPath([folder]))
  const above = mode === 'ROOT_TAG' ? (root ?? '').replace(/^#/, '').split('/') : []
  return [tagPath([...above, ...folders])]
}

/** Appends missing tags as a last paragraph. */
export function withTags(text: string, tags: readonly string[]): string {
  const known = new Set(tagPathsOf(text))
  const added = [...new Set(tags)].filter(
    (path) => path !== '' && path.length <= longestTagPath && !known.has(path),
  )
  if (added.length === 0) return text
  const line = added.map(writeHashtag).join(' ')
  const whole = [text.trimEnd(), line].filter(Boolean).join('\n\n')
  if (added.every((path) => tagPathsOf(whole).includes(path))) return whole
  // The text ends in a block of code that is never closed.
  const [heading = ''] = /^#{1,6}[ \t].*/.exec(text) ?? []
  return [heading, line, text.slice(heading.length).trim()].filter(Boolean).join('\n\n')
}

export const givenTag = (tag: string) => tagPath(tag.replace(/^#/, '').split('/'))
