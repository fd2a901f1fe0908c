import { hashtagPath, unfinishedPath } from '../../../contracts/tags/hashtags/hashtags.ts'

const startsWithTag = new RegExp(`^${hashtagPath}`)

/** What may still become a tag, or a heading. One blank may follow a tag. */
const isOpen = new RegExp(String.raw`^(?:#*|${unfinishedPath})\s?$`)

/** Splits what was typed behind a "#" into a tag and the text that goes on behind it, once there is any. */
export function splitTypedTag(typed: string): { tag: string; rest: string } {
  return isOpen.test(typed) ? { tag: typed, rest: '' } : splitTag(typed)
}

/** Splits it where notes end the tag. */
export function splitTag(typed: string): { tag: string; rest: string } {
  const [tag = ''] = startsWithTag.exec(typed) ?? []
  return { tag, rest: typed.slice(tag.length) }
}
