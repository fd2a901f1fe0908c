import { parse } from 'micromark'
import type { Construct, Extension, Tokenizer } from 'micromark-util-types'

declare module 'micromark-util-types' {
  interface ContainerState {
    /** The number before the last item. */
    number?: number
  }
}

/** Ends a list before an item with another number than the next one. Lists with "1." before each item count, too. */
const countItems = (tokenize: Tokenizer): Tokenizer =>
  function (effects, ok, nok) {
    return tokenize.call(
      this,
      effects,
      (code) => {
        const { containerState: state, events } = this
        if (state?.type !== 'listOrdered' || events.at(-1)?.[1].type !== 'listItemPrefix') return ok(code)
        const [, value] = events.findLast(([, { type }]) => type === 'listItemValue') ?? []
        const number = value && Number(this.sliceSerialize(value))
        const next = state.number === undefined ? number : state.number + 1
        if (number !== next && !(number === state.number && number === 1)) return nok(code)
        state.number = number
        return ok(code)
      },
      nok,
    )
  }

const countList = (list: Construct): Construct => ({
  ...list,
  tokenize: countItems(list.tokenize),
  ...(list.continuation && { continuation: countList(list.continuation) }),
})

const { document = {} } = parse().constructs

/** The constructs for numbered lists. By those of Markdown, "14." and "18." below each other are 14 and 15. */
export const countedLists: Extension['document'] = Object.fromEntries(
  Array.from('0123456789', (digit) => digit.charCodeAt(0)).map((code) => [
    code,
    [document[code] ?? []].flat().map(countList),
  ]),
)
