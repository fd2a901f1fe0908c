import { decodeReferences } from './decodeReferences.ts'
import { tableRow, withoutCellMarks } from './shownLines.ts'

const signs = /[!-/:-@[-`{-~]/g

/** Formulas, code, escaped signs, and the backslash that ends a line. There, the characters of marks are signs. */
const verbatim = /(\$\$[^$]+\$\$|\$(?=\S)[^$\n]+(?<=\S)\$(?!\d))|(`{1,3})([^`\n]+)\2|\\([!-/:-@[-`{-~]|$)/gm

/** The start of the private use area, where signs that are no markup are kept. */
const hidden = 0xe000

const hideSigns = (text: string) =>
  text.replace(signs, (sign) => String.fromCharCode(hidden + sign.charCodeAt(0)))

const showSigns = (text: string) =>
  text.replace(/[\uE021-\uE07E]/g, (sign) => String.fromCharCode(sign.charCodeAt(0) - hidden))

const target = /\([^()]*(?:\([^()]*\)[^()]*)*\)/.source
/** Those with a width are tags. */
const picture = new RegExp(
  String.raw`!\[([^[\]]*)\]${target}|<img\b(?:[^<>]*?\salt="([^"<>]*)")?[^<>]*>`,
  'gi',
)

// Each pattern stops at the next delimiter of its kind: backtracking over a long text would take minutes.
const marks: [RegExp, string][] = [
  // Lines across the page, and items without words.
  [/^[-*_~=`#>+ \t]+$/gm, ''],
  [/^[ \t]*(?:(?:>|[-*+](?=[ \t]))[ \t]*)*(?:(?<=[-*+][ \t]+)\[[ x]\](?=\s|$)|#{1,6}(?=[ \t]))?/gim, ''],
  [/\[\^[^[\]\s]+\]:?/g, ''],
  [new RegExp(String.raw`\[([^[\]]*)\]${target}`, 'g'), '$1'],
  [/<date value="([^"<>]*)"[^<>]*>/g, '$1'],
  [/<br\b[^<>]*>/gi, ' '],
  // Addresses, as other programs write them.
  [/<([a-z][a-z\d+.-]+:[^\s<>]*|[^\s<>@]+@[^\s<>]+)>/gi, '$1'],
  [/<[!/a-z][^<>]*>/gi, ''],
  [/(\*\*|__)([\s\S]+?)\1/g, '$2'],
  // Beside a blank, as in "5 * 3 * 2", or between a letter and a comma, it is text.
  [/\*(?!\s|(?<=[\p{L}\p{N}]\*)\p{P})([^*]*[^*\s])\*/gu, '$1'],
  // Within words, as in "a_1 + a_2", they are text.
  [/(?<![\p{L}\p{N}])_([^_]*(?:\B_\B[^_]*)*)_(?![\p{L}\p{N}])/gu, '$1'],
  [/~~([\s\S]+?)~~/g, '$1'],
]

/** For lists whose items are shown without their numbers. */
export const withoutItemNumbers = (markdown: string): string => markdown.replace(/^ {0,3}\d+\.[ \t]+/gm, '')

/**
 * The words of a note or of one of its lines, without markup and in one line. Without a label, pictures are shown by their
 * descriptions. Expects no hidden text.
 */
export function plainText(markdown: string, pictureLabel?: string): string {
  const label = pictureLabel && hideSigns(pictureLabel)
  const text = markdown
    .replace(verbatim, (_, formula = '', _ticks, code = '', sign = '') => hideSigns(formula + code + sign))
    .replace(picture, (_, alt = '', sizedAlt = '') => (label === undefined ? alt + sizedAlt : label))
    .replace(tableRow, withoutCellMarks)
  return showSigns(decodeReferences(marks.reduce((rest, [mark, shown]) => rest.replace(mark, shown), text)))
    .replace(/(?<=#[^\s\u200B]+)\u200B/g, ' ')
    .replaceAll('\u200B', '')
    .replace(/\s+/g, ' ')
    .trim()
}
