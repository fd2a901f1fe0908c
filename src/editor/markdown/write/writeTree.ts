import type { Nodes, Root, RootContent } from 'mdast'
import { gfmToMarkdown } from 'mdast-util-gfm'
import { mathToMarkdown } from 'mdast-util-math'
import { defaultHandlers, type Options, toMarkdown } from 'mdast-util-to-markdown'
import { ESCAPED_HASHTAG_PATTERN } from '../../../markdown/text/hashtags.ts'
import { stripZeroWidthBeforeHash } from '../../../markdown/text/normalizeMarkdown.ts'
import { replaceOutsideCode } from '../../../markdown/text/outsideCode.ts'
import { markUnlinkedAutolinks } from '../../../markdown/text/unlinkedAutolinks.ts'

const spans = [
  'autolink',
  'destinationLiteral',
  'destinationRaw',
  'reference',
  'titleQuote',
  'titleApostrophe',
] as const

const writeLink: typeof defaultHandlers.link = (link, parent, state, info) =>
  link.data?.bare ?? defaultHandlers.link(link, parent, state, info)
writeLink.peek = () => '['

const writeEmphasis: typeof defaultHandlers.emphasis = (node, parent, state, info) =>
  defaultHandlers.emphasis(node, parent, state, info)
writeEmphasis.peek = defaultHandlers.emphasis.peek
writeEmphasis.attention = ({ data }) => ({
  construct: 'emphasis',
  markers: data?.isInWord ? ['*', '_'] : ['_', '*'],
  sizes: [1],
})

const isPunctuation = (node: Nodes) => node.type === 'text' && /^[.,:!?]*$/.test(node.value)

/** The usual backslash at the end of a line would belong to an address before it. */
const writeBreak: typeof defaultHandlers.break = (node, parent, state, info) => {
  const siblings: Nodes[] = parent?.children ?? []
  const before = siblings.slice(0, siblings.indexOf(node)).findLast((sibling) => !isPunctuation(sibling))
  const isAfterAddress = before?.type === 'link' && !!before.data?.bare
  return isAfterAddress ? '  \n' : defaultHandlers.break(node, parent, state, info)
}

const options: Options = {
  bullet: '-',
  bulletOther: '*',
  emphasis: '_',
  rule: '-',
  listItemIndent: 'one',
  resourceLink: true,
  handlers: { emphasis: writeEmphasis, link: writeLink, break: writeBreak },
  extensions: [
    // Columns of one width for each cell would change every row with each letter.
    gfmToMarkdown({ stringLength: () => 3 }),
    mathToMarkdown(),
    {
      // Other readers of a note take these for code of their own and leave out what follows.
      unsafe: [
        { character: '{', inConstruct: 'phrasing', notInConstruct: [...spans] },
        { character: '<', inConstruct: 'phrasing', notInConstruct: [...spans] },
        { character: '<', inConstruct: ['label', 'titleQuote'] },
      ],
    },
  ],
}

/** The Markdown of a tree, as people would write it. */
export function writeTree(children: RootContent[]): string {
  const root: Root = { type: 'root', children }
  return normalizeSerializedMarkdown(toMarkdown(root, options)).trimEnd()
}

/** Makes what the writer escaped out of caution look as people write it: a tag is "#" and its path. */
export const normalizeSerializedMarkdown = (text = ''): string =>
  markUnlinkedAutolinks(
    stripZeroWidthBeforeHash(
      replaceOutsideCode(text, ESCAPED_HASHTAG_PATTERN, ([escaped]) => escaped.slice(1)),
    ),
  )
