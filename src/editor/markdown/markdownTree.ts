import type { Html, Nodes, Root, RootContent } from 'mdast'
import { fromMarkdown } from 'mdast-util-from-markdown'
import { gfmFromMarkdown, gfmToMarkdown } from 'mdast-util-gfm'
import { type InlineMath, mathFromMarkdown, mathToMarkdown } from 'mdast-util-math'
import { defaultHandlers, type Handle, type Options, toMarkdown } from 'mdast-util-to-markdown'
import { isFormula } from '../../contracts/notes/isFormula.ts'
import { noteMath } from '../../contracts/notes/noteMath.ts'
import { replaceOutsideCode } from '../../contracts/notes/outsideCode.ts'
import { elementTags, elementTagsFromMarkdown } from '../../markdown/text/elementTags.ts'
import { withEscapedHashtags } from '../../markdown/text/escapedHashtags.ts'
import { stripZeroWidthBeforeHash } from '../../markdown/text/normalizeMarkdown.ts'
import { noteGfm } from '../../markdown/text/noteGfm.ts'
import { ESCAPED_HASHTAG_PATTERN } from '../../markdown/text/splitHashtags.ts'
import { markUnlinkedAutolinks } from '../../markdown/text/unlinkedAutolinks.ts'

declare module 'mdast' {
  interface TextData {
    isHashtag?: boolean
  }
  interface LinkData {
    /** The URL or address that is written in place of the whole link. */
    bare?: string
  }
  interface EmphasisData {
    /** "_" is no delimiter inside a word. */
    isInWord?: boolean
  }
}

declare module 'mdast-util-math' {
  interface InlineMathData {
    /** Whether it is written as "$$x$$", which readers see on a line of its own. */
    isDisplay?: boolean
  }
}

/** A zero-width space. It separates what would otherwise be parsed as one. */
export const gap = '\u200B'

/** Renders nothing. Next to it, delimiters such as "**" always work. */
export const emptyComment = '<!---->'

export const html = (value: string): Html => ({ type: 'html', value })

const syntax = [noteGfm(), noteMath()]
const treeExtensions = [gfmFromMarkdown(), mathFromMarkdown(), elementTagsFromMarkdown]

/** Parses Markdown. This never fails: invalid syntax becomes text. */
export const parseTree = (markdown: string): Root =>
  fromMarkdown(markdown, { extensions: [...syntax, elementTags()], mdastExtensions: treeExtensions })

/** Returns the Markdown of a tree as people would write it. */
export function serializeTree(children: RootContent[]): string {
  const root: Root = { type: 'root', children }
  return withEscapedHashtags(normalizeSerializedMarkdown(toMarkdown(root, options))).trimEnd()
}

/** Matches the name of a note that doesn't exist yet, as other programs write it. */
const escapedName = /\\\[\\\[([^[\]\n]+)\]\]/g

/** Removes needless escapes: a hashtag is stored as "#" and its path. */
export const normalizeSerializedMarkdown = (text = ''): string => {
  const hashtags = replaceOutsideCode(text, ESCAPED_HASHTAG_PATTERN, ([escaped]) => escaped.slice(1))
  const names = replaceOutsideCode(hashtags, escapedName, ([, name]) => `[[${name}]]`)
  return markUnlinkedAutolinks(stripZeroWidthBeforeHash(names))
}

const serializeLink: typeof defaultHandlers.link = (link, parent, state, info) =>
  link.data?.bare ?? defaultHandlers.link(link, parent, state, info)
serializeLink.peek = () => '['

/** Right before a digit or a capital letter, some formulas look like a price or a variable. */
const serializeFormula: Handle = (node: InlineMath, parent, state, info) => {
  if (node.data?.isDisplay && !node.value.includes('$')) return `$$${node.value}$$`
  const formula = mathToMarkdown().handlers?.inlineMath?.(node, parent, state, info) ?? ''
  return isFormula(formula, info.after) ? formula : formula + gap
}

const serializeEmphasis: typeof defaultHandlers.emphasis = (node, parent, state, info) =>
  defaultHandlers.emphasis(node, parent, state, info)
serializeEmphasis.peek = defaultHandlers.emphasis.peek
serializeEmphasis.attention = ({ data }) => ({
  construct: 'emphasis',
  markers: data?.isInWord ? ['*', '_'] : ['_', '*'],
  sizes: [1],
})

const isPunctuation = (node: Nodes) => node.type === 'text' && /^[.,:!?]*$/.test(node.value)

/**
 * After a bare URL, the usual backslash at the end of the line would become part of the URL. At the end of a paragraph,
 * only a `<br />` on a line of its own is a break.
 */
const serializeBreak: typeof defaultHandlers.break = (node, parent, state, info) => {
  const siblings: Nodes[] = parent?.children ?? []
  const index = siblings.indexOf(node)
  const last = siblings[index - 1]
  const before = siblings.slice(0, index).findLast((sibling) => !isPunctuation(sibling))
  const isAfterUrl = before?.type === 'link' && !!before.data?.bare
  const lineEnd = isAfterUrl ? '  \n' : defaultHandlers.break(node, parent, state, info)
  if (parent?.type !== 'paragraph' || index < siblings.length - 1) return lineEnd
  if (!last) return '<br />'
  // A tag alone on its line would start an HTML block.
  const start = index === 1 && last.type === 'html' ? gap : ''
  return `${last.type === 'break' ? lineEnd : `${start}\n`}<br />`
}

const spans = [
  'autolink',
  'destinationLiteral',
  'destinationRaw',
  'reference',
  'titleQuote',
  'titleApostrophe',
] as const

const options: Options = {
  bullet: '-',
  bulletOther: '*',
  emphasis: '_',
  rule: '-',
  listItemIndent: 'one',
  resourceLink: true,
  handlers: { emphasis: serializeEmphasis, link: serializeLink, break: serializeBreak },
  extensions: [
    // Padding the cells to the width of their column would change every row at each edit.
    gfmToMarkdown({ stringLength: () => 3 }),
    mathToMarkdown(),
    { handlers: { inlineMath: serializeFormula } },
    {
      // Other clients parse these as code and drop what follows.
      unsafe: [
        { character: '{', inConstruct: 'phrasing', notInConstruct: [...spans] },
        { character: '<', inConstruct: 'phrasing', notInConstruct: [...spans] },
        { character: '<', inConstruct: ['label', 'titleQuote'] },
      ],
    },
  ],
}
