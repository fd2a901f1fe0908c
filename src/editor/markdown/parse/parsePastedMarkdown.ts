import type { Descendant } from 'platejs'
import { escapeFigures } from '../../../contracts/notes/escapeFigures.ts'
import { keepIndents } from '../../../contracts/notes/keepIndents.ts'
import type { EditorDocument } from '../../document/document.ts'
import { isInline, isText } from '../../document/nodeKinds.ts'
import { type ParseOptions, parseMarkdown } from './parseMarkdown.ts'

/**
 * Returns blocks, or one paragraph with the whitespace around it, which can be inserted into a line. Behind other words, no item
 * can begin.
 */
export function parsePastedMarkdown(markdown: string, isBehindWords = false): EditorDocument {
  const source = escapeFigures(isBehindWords ? markdown.replace(itemSign, '$1\\$2') : markdown)
  const blocks = parseMarkdown(keepIndents(source), { withoutHidden: true })
  const [only] = blocks
  if (isPlainWord(markdown.trim(), blocks)) return [{ type: 'p', children: [{ text: markdown.trim() }] }]
  if (blocks.length !== 1 || only?.type !== 'p' || only.listStyleType) return blocks
  return [
    {
      ...only,
      children: withWhitespace(markdown, /^([ \t]*).*?([ \t]*)$/, only.children).filter(isInline),
    },
  ]
}

/**
 * Passwords, paths and names have signs that Markdown would drop. A word is Markdown if all of it is one part, as "**bold**", or
 * if it has links or tags. Chinese and others write whole sentences without blanks, and ":smile:" is an emoji.
 */
function isPlainWord(pasted: string, [block]: EditorDocument): boolean {
  if (!/^(?!:[\w+-]+:$)[^\s\p{Lo}]+$/u.test(pasted) || pasted.includes('</') || !block) return false
  if (block.type === 'blockquote' || block.listStyleType) return true
  const [first, ...others] = block.children
  if (block.type !== 'p' || !first) return false
  if (others.length === 0) return Object.keys(first).length === 1 || pasted.startsWith('__')
  return [first, ...others].every((part) => isText(part) || part.type === 'inline_equation')
}

/** The sign that makes an item of the first line. */
const itemSign = /^([ \t]*\d{0,9})([-+*.)])(?=[ \t])/

/**
 * Firefox copies lists without their marks, indented by four spaces, which would make code of them. A text with such marks
 * was written as Markdown, and behind a list there is an empty line.
 */
export const withoutListIndent = (text: string): string =>
  /^ *(?:[-*+]|\d+[.)]) |^```|^ {4}.*\n\S/m.test(text) ? text : text.replace(/^ {4}/gm, '')

/** Parses Markdown for a single line of text: only the content of the first block is returned. */
export function parseInlineMarkdown(markdown: string, options?: ParseOptions): Descendant[] {
  const text = blockSyntax
    .reduce((rest, [syntax, replacement]) => rest.replace(syntax, replacement), markdown.trim())
    .trim()
  if (!text) return markdown ? [{ text: markdown }] : []
  const [first] = parseMarkdown(text, options)
  return withWhitespace(markdown, /^(\s*)[\s\S]*?(\s*)$/, first?.children ?? [])
}

const blockSyntax: [RegExp, string][] = [
  [/^[ \t]*(?:#{1,6}[ \t]+|>[ \t]?)+/gm, ''],
  [/^[ \t]*([-*_])[ \t]*(?:\1[ \t]*){2,}$/gm, ''],
  [/^([ \t]*)(?:[-*+]|\d{1,9}[.)])[ \t]+/gm, '$1'],
  [/^[ \t]*(`{3,}|~{3,})[\s\S]*?^[ \t]*\1[ \t]*$/gm, ''],
  [/<br\s*\/?>/gi, '\n'],
]

/** Restores the whitespace around the text. Markdown ignores it, but it separates the text from what is next to it. */
function withWhitespace(markdown: string, edges: RegExp, children: Descendant[]): Descendant[] {
  const [, start, end] = edges.exec(markdown) ?? []
  return [...(start ? [{ text: start }] : []), ...children, ...(end ? [{ text: end }] : [])]
}
