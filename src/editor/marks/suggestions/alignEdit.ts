import type { Descendant, Point } from 'platejs'
import { isBlock, isText } from '../../document/nodeKinds.ts'
import { alignTokens, type Step } from './alignTokens.ts'
import { alignWords } from './alignWords.ts'
import type { NewSuggestion } from './ChangeMarker.ts'
import { elementOf, suggestionIn, type Token, tokensBefore, tokensOf } from './tokens.ts'

/**
 * Pairs the tokens of some blocks before and after an edit, or an answer of the AI. `replaced` are the ends of selected text
 * that the edit has replaced.
 */
export const alignEdit = (
  before: Descendant[],
  after: Descendant[],
  replaced: Point[],
  answer: NewSuggestion['answer'],
): Step<Token>[] =>
  answer
    ? alignWords(tokensOf(before), tokensOf(after), answer === 'growing')
    : alignAround(withoutReplaced(before, replaced), tokensOf(after)).flatMap(separateLines(after))

/** What was removed before was out of the way during the edit. It comes back where it was. */
function alignAround(before: Token[], after: Token[]): Step<Token>[] {
  const keys = new Set(after.map(({ key }) => key))
  const isOut = (token?: Token) =>
    token !== undefined && suggestionIn(token)?.type === 'remove' && !keys.has(token.key)
  const steps = alignTokens(
    before.filter((token) => !isOut(token)),
    after,
  )
  let next = 0
  const takeOut = () => {
    const from = next
    while (isOut(before[next])) next++
    return before.slice(from, next).map((token): Step<Token> => [token, undefined])
  }
  const first = takeOut()
  return first.concat(
    steps.flatMap((step) => {
      if (!step[0]) return [step]
      next++
      return [step, ...takeOut()]
    }),
  )
}

/** Text typed over a word is new, also where it happens to have the same letters. */
function withoutReplaced(blocks: Descendant[], replaced: Point[]): Token[] {
  const tokens = tokensOf(blocks)
  const [from, to] = replaced.map(({ path, offset }) => tokensBefore(blocks, path, offset))
  if (from === undefined || to === undefined) return tokens
  return tokens.map((token, index) =>
    index >= from && index < to ? { ...token, key: `replaced ${token.key}` } : token,
  )
}

/**
 * The last line of deleted ones is no longer there either if an empty line of another kind is left. Otherwise an item would
 * be left of a list.
 */
const separateLines =
  (after: Descendant[]) =>
  ([old, token]: Step<Token>): Step<Token>[] => {
    const [before, line] = [elementOf(old), elementOf(token)]
    const isOther =
      token?.kind === 'line' &&
      before?.id !== line?.id &&
      line?.children.every((child) => isText(child) && !child.text) &&
      !after.some((block) => isBlock(block) && block.id === before?.id)
    return isOther && old
      ? [
          [old, undefined],
          [undefined, token],
        ]
      : [[old, token]]
  }
