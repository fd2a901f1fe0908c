import { type Descendant, ElementApi, type TElement } from 'platejs'
import remend from 'remend'
import { dollarFormulas } from '../../../markdown/math/dollarFormulas.ts'
import { openBoxes } from '../../../markdown/render/openBoxes.ts'
import { noBlocks, splitBlocks } from '../../../markdown/render/splitBlocks.ts'
import { escapeHiddenTags } from '../../../markdown/text/escapeHiddenTags.ts'
import type { EditorBlock } from '../../document/document.ts'
import { normalizeBlocks } from '../../document/normalizeBlocks.ts'
import { parseNote } from '../../markdown/parseNote.ts'
import { withoutForeignMedia } from './withoutForeignMedia.ts'

export type ReadAnswer = (text: string, isGrowing: boolean) => EditorBlock[]

/**
 * Returns a function that parses an answer again and again while it grows. Finished blocks are parsed once and stay the same
 * objects. `known` are the addresses of media that the answer may show.
 */
export function createAnswerReader(known: () => ReadonlySet<string>): ReadAnswer {
  const parse = (markdown: string) =>
    normalizeBlocks(withoutForeignMedia(parseNote(escapeHiddenTags(markdown)), known))
  let source = noBlocks
  let finished: EditorBlock[] = []
  let last: EditorBlock[] = []
  return (text, isGrowing) => {
    const next = splitBlocks(dollarFormulas(text), source)
    const added = next.finished.slice(source.finished.length)
    // What is unfinished at the end is parsed as if it were closed.
    const rest = isGrowing ? closeBoxes(remend(next.last)) : next.last
    const parsed = [...added, rest].map((markdown) => (markdown.trim() ? parse(markdown) : []))
    const blocks = parsed.flat().map((block, index) => keepKnown(last[index], block))
    const done = blocks.length - (parsed.at(-1)?.length ?? 0)
    finished = [...finished, ...blocks.slice(0, done)]
    last = blocks.slice(done)
    source = next
    return [...finished, ...last]
  }
}

/** Without the end of a callout, its beginning would be text. */
const closeBoxes = (markdown: string): string =>
  [
    markdown,
    ...openBoxes(markdown)
      .toReversed()
      .map((name) => `</${name}>`),
  ].join('\n\n')

/** A block keeps its id while it grows, or it would be drawn anew with each word, and its identity if nothing was added. */
function keepKnown(before: EditorBlock | undefined, block: EditorBlock): EditorBlock {
  if (before?.type !== block.type) return block
  const next = withIdsOf(before, block)
  return JSON.stringify(next) === JSON.stringify(before) ? before : next
}

function withIdsOf<Block extends TElement>(before: TElement, block: Block): Block {
  const children = block.children.map((child, index): Descendant => {
    const known = before.children[index]
    return ElementApi.isElement(child) && ElementApi.isElement(known) ? withIdsOf(known, child) : child
  })
  return { ...block, ...(before.id !== undefined && { id: before.id }), children }
}
