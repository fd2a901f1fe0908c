import { decodeReferences } from '../../contracts/notes/decodeReferences.ts'
import { withoutHiddenText } from '../../contracts/notes/hiddenText.ts'
import { replaceOutsideCode } from '../../contracts/notes/outsideCode.ts'
import { withoutTags } from '../../contracts/notes/withoutTags.ts'

/** Also matches the references that keep indents, and what tags leave on lines of their own. */
const escapeOrGap = /(&#?\w{1,31};)|\\([!-/:-@[-`{}~]|(?=\n))|(?<=^|\n[ \t]*\n)(?:[ \t]*\n)+/g

const textOf = ([, reference, sign = '']: RegExpExecArray) => (reference ? decodeReferences(reference) : sign)

/**
 * Markdown for people who read it as text, without comments, tags and escapes. The backslash of "\|" stays, or the word behind it
 * would stand in the next column.
 */
export const readableText = (markdown: string): string =>
  replaceOutsideCode(withoutTags(withoutHiddenText(markdown)), escapeOrGap, textOf).trimEnd()
