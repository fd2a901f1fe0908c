import { parse } from 'micromark'
import type { Code, Construct, Extension } from 'micromark-util-types'

const letter = /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Hangul}ー]/u

const characterOf = (code: Code) => (code === null || code < 0 ? ' ' : String.fromCharCode(code))

const besideLetters = (construct: Construct): Construct => ({
  ...construct,
  tokenize(effects, ok, nok) {
    const before = characterOf(this.previous)
    return construct.tokenize.call(
      this,
      effects,
      (code) => {
        const after = characterOf(code)
        const [, asterisks] = this.events.at(-1) ?? []
        // A single one is mostly a sign, as in "茶*、米*", and would disappear.
        if (asterisks && asterisks.end.offset - asterisks.start.offset > 1) {
          if (letter.test(before) && after.trim()) asterisks._open = true
          if (letter.test(after) && before.trim()) asterisks._close = true
        }
        return ok(code)
      },
      nok,
    )
  },
})

const asterisk = '*'.charCodeAt(0)
const { text = {} } = parse().constructs

/**
 * Lets bold words end between a mark and a Chinese, Japanese or Korean letter, as in "**注意：**请". Without blanks between words,
 * Markdown would show the asterisks.
 */
export const phraseEmphasis: Extension = {
  text: { [asterisk]: [text[asterisk] ?? []].flat().map(besideLetters) },
}
