import { gfm } from 'micromark-extension-gfm'
import type { Code, Construct, Effects, Extension, State } from 'micromark-util-types'
import { phraseEmphasis } from '../../contracts/notes/phraseEmphasis.ts'
import { afterAddress } from '../../contracts/sentenceMarks.ts'
import { countedLists } from './countedLists.ts'

/** An address may contain "'", but doesn't end with it. */
function shownToAddress(code: Code): Code {
  if (code === null || code < 128) return code
  const character = String.fromCharCode(code)
  if (character === '’') return "'".charCodeAt(0)
  return afterAddress.includes(character) ? ' '.charCodeAt(0) : code
}

/** Lets an address end at a sentence mark, by showing it a space there. The text behind it gets the mark itself. */
const endAtMark = (construct: Construct): Construct => ({
  ...construct,
  tokenize(effects, ok, nok) {
    let actual: Code = null
    let isDone = false
    const read =
      (state: State): State =>
      (code) => {
        actual = code
        const next = state(shownToAddress(code))
        return next && !isDone ? read(next) : next
      }
    const end =
      (state: State): State =>
      () => {
        isDone = true
        return state(actual)
      }
    /** A part of the address, such as its path. */
    const part = (inner: Construct): Construct => ({
      ...inner,
      tokenize(_, found, missed) {
        return inner.tokenize.call(
          this,
          shown,
          () => found(actual),
          () => missed(actual),
        )
      },
    })
    const shown: Effects = {
      ...effects,
      consume: () => effects.consume(actual),
      attempt: (inner, ...ends) => effects.attempt(isConstruct(inner) ? part(inner) : inner, ...ends),
      check: (inner, ...ends) => effects.check(isConstruct(inner) ? part(inner) : inner, ...ends),
    }
    return read(construct.tokenize.call(this, shown, end(ok), end(nok)))
  },
})

const isConstruct = (inner: object): inner is Construct => 'tokenize' in inner

const isAddress = ({ name }: Construct) => name === 'protocolAutolink' || name === 'wwwAutolink'

/**
 * The Markdown that most sites share. There, an address would go on until the next space, and two ranges in a line, such as "9~10, 11~12",
 * would be struck out.
 */
export function noteGfm(): Extension {
  const { text = {}, document, ...others } = gfm({ singleTilde: false })
  const constructs = Object.entries(text).map(([code, known = []]) => [
    code,
    [known].flat().map((construct) => (isAddress(construct) ? endAtMark(construct) : construct)),
  ])
  return {
    ...others,
    document: { ...document, ...countedLists },
    text: { ...Object.fromEntries(constructs), ...phraseEmphasis.text },
  }
}
