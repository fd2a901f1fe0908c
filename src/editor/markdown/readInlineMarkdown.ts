import type { Descendant } from 'platejs'
import type { EditorDocument } from '../document.ts'
import { isInline } from './nodeKinds.ts'
import { type ReadOptions, readMarkdown } from './read/readMarkdown.ts'

const blockSigns: [RegExp, string][] = [
  [/^[ \t]*(?:#{1,6}[ \t]+|>[ \t]?)+/gm, ''],
  [/^[ \t]*([-*_])[ \t]*(?:\1[ \t]*){2,}$/gm, ''],
  [/^([ \t]*)(?:[-*+]|\d{1,9}[.)])[ \t]+/gm, '$1'],
  [/^[ \t]*(`{3,}|~{3,})[\s\S]*?^[ \t]*\1[ \t]*$/gm, ''],
  [/<br\s*\/?>/gi, '\n'],
]

/** The blanks around a text mean nothing in Markdown, but they part it from what stands beside it. */
function withBlanks(markdown: string, blank: RegExp, children: Descendant[]): Descendant[] {
  const [, start, end] = blank.exec(markdown) ?? []
  return [...(start ? [{ text: start }] : []), ...children, ...(end ? [{ text: end }] : [])]
}

/** Reads Markdown that goes into a line of text: of its blocks only the content of the first counts. */
export function readInlineMarkdown(markdown: string, options?: ReadOptions): Descendant[] {
  const text = blockSigns.reduce((rest, [signs, kept]) => rest.replace(signs, kept), markdown.trim()).trim()
  if (!text) return markdown ? [{ text: markdown }] : []
  const [first] = readMarkdown(text, options)
  return withBlanks(markdown, /^(\s*)[\s\S]*?(\s*)$/, first?.children ?? [])
}

/** Reads what someone pastes: blocks, or a piece of a line. */
export function readPastedMarkdown(markdown: string): EditorDocument {
  const blocks = readMarkdown(markdown, { hidesNothing: true })
  const [only] = blocks
  if (blocks.length !== 1 || only?.type !== 'p' || only.listStyleType) return blocks
  return [
    { ...only, children: withBlanks(markdown, /^([ \t]*).*?([ \t]*)$/, only.children).filter(isInline) },
  ]
}
