import { alignTokens, type Step } from './alignTokens.ts'
import type { Token } from './tokens.ts'

/** Blanks, signs, elements and ends of lines are words too. */
interface Word {
  key: string
  tokens: Token[]
}

/**
 * Pairs the words that an answer has kept. It corrects a text in many places, and taken as one edit it would strike out
 * everything from its first mistake to its last. What a growing answer has not reached yet stays as it is.
 */
export function alignWords(before: Token[], after: Token[], isGrowing: boolean): Step<Token>[] {
  const [old, words] = [wordsOf(before), wordsOf(after)]
  const steps = isGrowing
    ? alignBeginning(old, withoutHalfWord(words))
    : alignTokens(old, words, (old, words) => toSteps(findChanges(old, words)))
  return steps.flatMap(([old, word]) => {
    if (old && word) return old.tokens.map((token, index): Step<Token> => [token, word.tokens[index]])
    const removed = (old?.tokens ?? []).map((token): Step<Token> => [token, undefined])
    return removed.concat((word?.tokens ?? []).map((token): Step<Token> => [undefined, token]))
  })
}

/** Before the end of the line. A stopped answer may be accepted, and would leave half a word in the note. */
const withoutHalfWord = (words: Word[]) => words.slice(0, -2)

const segmenter = new Intl.Segmenter(undefined, { granularity: 'word' })

function wordsOf(tokens: Token[]): Word[] {
  const text = tokens.map((token) => (token.kind === 'character' ? token.character : '\n')).join('')
  let end = 0
  return Array.from(segmenter.segment(text), ({ segment }) => {
    const start = end
    end += [...segment].length
    const word = tokens.slice(start, end)
    return { key: word.map(({ key }) => key).join('\0'), tokens: word }
  })
}

/** Words that are replaced, and those behind them that are not. */
interface Change {
  removed: Word[]
  inserted: Word[]
  kept: [Word, Word][]
}

const toSteps = (changes: Change[]): Step<Word>[] =>
  joinChanges(changes).flatMap(({ removed, inserted, kept }) => [
    ...removed.map((word): Step<Word> => [word, undefined]),
    ...inserted.map((word): Step<Word> => [undefined, word]),
    ...kept,
  ])

/** More comparisons would block the page. A text as long as that is replaced as a whole. */
const mostComparisons = 4_000_000

/** Keeps as many words as possible. */
function findChanges(before: Word[], after: Word[]): Change[] {
  if (before.length * after.length > mostComparisons) return [{ removed: before, inserted: after, kept: [] }]
  const width = after.length + 1
  /** How many words the rests of both texts have in common, from each pair of places on. */
  const common = new Uint16Array((before.length + 1) * width)
  const commonFrom = (old: number, word: number) => common[old * width + word] ?? 0
  for (let old = before.length - 1; old >= 0; old--) {
    for (let word = after.length - 1; word >= 0; word--) {
      const isSame = before[old]?.key === after[word]?.key
      common[old * width + word] = isSame
        ? commonFrom(old + 1, word + 1) + 1
        : Math.max(commonFrom(old + 1, word), commonFrom(old, word + 1))
    }
  }
  let change: Change = { removed: [], inserted: [], kept: [] }
  const changes = [change]
  for (let old = 0, word = 0; old < before.length || word < after.length; ) {
    const [removed, inserted] = [before[old], after[word]]
    if (removed && removed.key === inserted?.key) {
      change.kept.push([removed, inserted])
      old++
      word++
      continue
    }
    if (change.kept.length > 0) {
      change = { removed: [], inserted: [], kept: [] }
      changes.push(change)
    }
    // Of equal ways the one that keeps the earliest words: a growing answer would jump to the end of the text.
    if (removed && (!inserted || commonFrom(old + 1, word) > commonFrom(old, word + 1))) {
      change.removed.push(removed)
      old++
    } else if (inserted) {
      change.inserted.push(inserted)
      word++
    }
  }
  return changes
}

function alignBeginning(before: Word[], after: Word[]): Step<Word>[] {
  const reach = findReach(before, after)
  const rest = before.slice(reach).map((word): Step<Word> => [word, word])
  return [...toSteps(findChanges(before.slice(0, reach), after)), ...rest]
}

/**
 * How many words a growing answer has reached: those that become it with the fewest changes. If as many words as possible
 * were kept, a "the" would strike out everything up to the last "the" of the text.
 */
function findReach(before: Word[], after: Word[]): number {
  // More words would take more changes than none.
  const near = before.slice(0, 2 * after.length)
  if (near.length * after.length > mostComparisons) return after.length
  /** How many changes make the answer so far of each beginning of the text. */
  let changes = Array.from({ length: near.length + 1 }, (_, length) => length)
  for (const [index, { key }] of after.entries()) {
    let last = index + 1
    const next = [last]
    for (const [length, word] of near.entries()) {
      const replaced = (changes[length] ?? 0) + Number(word.key !== key)
      last = Math.min(replaced, last + 1, (changes[length + 1] ?? 0) + 1)
      next.push(last)
    }
    changes = next
  }
  return changes.lastIndexOf(Math.min(...changes))
}

/** Takes two changes as one if less is left between them than they change. A lone "the" in a new sentence says nothing. */
function joinChanges(changes: Change[]): Change[] {
  const joined: Change[] = []
  for (const change of changes) {
    const last = joined.at(-1)
    const between = last?.kept.map(([word]) => word) ?? []
    const hasLineEnd = between.some(({ tokens: [token] }) => token?.kind === 'line')
    if (!last || hasLineEnd || lengthOf(between) >= Math.min(sizeOf(last), sizeOf(change))) {
      joined.push(change)
      continue
    }
    last.removed.push(...between, ...change.removed)
    last.inserted.push(...last.kept.map(([, word]) => word), ...change.inserted)
    last.kept = change.kept
  }
  return joined
}

const lengthOf = (words: Word[]) => words.reduce((length, { tokens }) => length + tokens.length, 0)

const sizeOf = ({ removed, inserted }: Change) => Math.max(lengthOf(removed), lengthOf(inserted))
