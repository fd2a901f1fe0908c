import type { Emphasis, PhrasingContent } from 'mdast'
import { html } from '../elements/MarkdownRule.ts'

declare module 'mdast' {
  interface EmphasisData {
    /** "_" is no mark there. */
    isInWord?: boolean
  }
}

/** A comment that says nothing. Nobody sees it, and beside it every mark is one. */
export const emptyComment = '<!---->'

const isWord = (sign?: string) => !!sign && /[^\s\p{P}\p{S}]/u.test(sign)

/** The first or the last sign of what a node shows, or one that stands for its marks. */
function edgeOf(node: PhrasingContent | undefined, side: 0 | -1): string | undefined {
  return node?.type === 'text' ? node.value.at(side) : node && '*'
}

/**
 * A mark between a word and a sign such as "「" is read as a plain star, which is where Chinese texts have theirs.
 * An invisible comment parts the two; writing the letter as a reference would keep searches from its word.
 */
export function partFromWords(nodes: PhrasingContent[]): PhrasingContent[] {
  return nodes.flatMap((node, index): PhrasingContent[] => {
    if (node.type !== 'emphasis' && node.type !== 'strong' && node.type !== 'delete') return [node]
    const isAfterWord = isWord(edgeOf(nodes[index - 1], -1))
    const isBeforeWord = isWord(edgeOf(nodes[index + 1], 0))
    const start = isAfterWord && !isWord(edgeOf(node.children[0], 0)) ? [html(emptyComment)] : []
    const end = isBeforeWord && !isWord(edgeOf(node.children.at(-1), -1)) ? [html(emptyComment)] : []
    const isInWord = (isAfterWord && start.length === 0) || (isBeforeWord && end.length === 0)
    const marked: PhrasingContent =
      node.type === 'emphasis' ? ({ ...node, data: { isInWord } } satisfies Emphasis) : node
    return [...start, marked, ...end]
  })
}
