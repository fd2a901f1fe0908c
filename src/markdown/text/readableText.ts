import { withoutHiddenText } from '../../contracts/notes/hiddenText.ts'
import { withoutTags } from '../../contracts/notes/withoutTags.ts'
import { replaceOutsideCode } from './outsideCode.ts'

/** Written like all others: the history would not show that one was replaced. */
const sizedPicture = /<img src="([^"]*)"(?: alt="([^"]*)")?[^<>]*>/g

/** Also matches what tags leave on lines of their own. */
const escapeOrGap = /\\([!-/:-@[-`{}~]|(?=\n))|(?<=^|\n[ \t]*\n)(?:[ \t]*\n)+/g

/**
 * Markdown for people who read it as text, without comments, tags and escapes. The backslash of "\|" stays, or the word behind it
 * would stand in the next column.
 */
export function readableText(markdown: string): string {
  const shown = replaceOutsideCode(
    withoutHiddenText(markdown),
    sizedPicture,
    ([, address = '', words = '']) => `![${words}](${address})`,
  )
  return replaceOutsideCode(withoutTags(shown), escapeOrGap, ([, sign = '']) => sign).trimEnd()
}
