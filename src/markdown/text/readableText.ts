import { withoutHiddenText } from '../../contracts/notes/hiddenText.ts'
import { replaceOutsideCode } from '../../contracts/notes/outsideCode.ts'
import { withoutTags } from '../../contracts/notes/withoutTags.ts'

/** Also matches what tags leave on lines of their own. */
const escapeOrGap = /\\([!-/:-@[-`{}~]|(?=\n))|(?<=^|\n[ \t]*\n)(?:[ \t]*\n)+/g

/**
 * Markdown for people who read it as text, without comments, tags and escapes. The backslash of "\|" stays, or the word behind it
 * would stand in the next column.
 */
export const readableText = (markdown: string): string =>
  replaceOutsideCode(withoutTags(withoutHiddenText(markdown)), escapeOrGap, ([, sign = '']) => sign).trimEnd()
