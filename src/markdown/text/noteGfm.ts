import { gfm } from 'micromark-extension-gfm'
import type { Construct, Event, Extension, Point } from 'micromark-util-types'

declare module 'micromark-util-types' {
  interface TokenTypeMap {
    sentencePart: 'sentencePart'
  }
}

/** In Chinese, Japanese and Arabic, no space separates these from an address. */
export const sentenceMarks = '，。、；：！？（）「」『』【】《》“”،؛؟'

const address = new RegExp(
  String.raw`(?:(?<![a-z])https?://|(?<=^|[(*_~[\]])www\.)[^${sentenceMarks}]*`,
  'gi',
)

/** Parses an address that contains sentence marks again in parts, so that it ends at the first of them. */
const endAtMark = (construct: Construct): Construct => ({
  ...construct,
  resolve(events, context) {
    const [link] = events
    if (!link) return events
    const { start, end } = link[1]
    const source = context.sliceSerialize({ start, end })
    const ends = Array.from(source.matchAll(address), ({ 0: text, index }) => [index, index + text.length])
    const places = [...new Set([...ends.flat(), source.length])].map(
      (length): Point => ({
        ...start,
        column: start.column + length,
        offset: start.offset + length,
        _bufferIndex: start._bufferIndex + length,
      }),
    )
    if (places.length < 3) return events
    return places.slice(1).flatMap((to, index): Event[] => {
      const from = places[index] ?? start
      const parsed = context.parser.text(from).write([...context.sliceStream({ start: from, end: to }), null])
      // Without a token around them, its last words would be joined with text that another parser has read.
      const part = { type: 'sentencePart' as const, start: from, end: to }
      return [['enter', part, context], ...parsed, ['exit', part, context]]
    })
  },
})

const isAddress = ({ name }: Construct) => name === 'protocolAutolink' || name === 'wwwAutolink'

/** The Markdown that most sites share. There, an address would go on until the next space. */
export function noteGfm(): Extension {
  const { text = {}, ...others } = gfm()
  const constructs = Object.entries(text).map(([code, known = []]) => [
    code,
    [known].flat().map((construct) => (isAddress(construct) ? endAtMark(construct) : construct)),
  ])
  return { ...others, text: Object.fromEntries(constructs) }
}
