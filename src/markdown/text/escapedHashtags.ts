import { replaceOutsideCode } from '../../contracts/notes/outsideCode.ts'
import { hashtagPath } from '../../contracts/tags/hashtags/hashtags.ts'

/** The editor has no escapes. There, an invisible character behind the "#" keeps "\#12" from becoming a tag. */
const plainHash = '#\u2060'

const escaped = new RegExp(String.raw`(?<=^|[\s*_~[>|])\\#(?=${hashtagPath})`, 'gm')

export const markEscapedHashtags = (markdown: string): string =>
  replaceOutsideCode(markdown, escaped, plainHash)

/** Undoes `markEscapedHashtags`. The serializer may have written a backslash as well. */
export const withEscapedHashtags = (markdown: string): string =>
  withoutHashMarks(replaceOutsideCode(markdown, /\\?#\u2060/g, '\\#'))

export const withoutHashMarks = (text: string): string => text.replaceAll(plainHash, '#')
