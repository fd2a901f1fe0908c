import { unchangedEnds } from '../../../platform/unchangedEnds.ts'

interface Keyed {
  /** Things with the same key may be the same before and after an edit. */
  key: string
  /** A line keeps its id, whatever an edit changes in it. */
  id?: unknown
}

/** A thing before and after an edit. One of the two is missing if it was inserted or deleted. */
export type Step<Token> = [before: Token | undefined, after: Token | undefined]

/** Pairs what an edit has left in place. What it deleted comes before what it inserted in the same place. */
export function alignTokens<Token extends Keyed>(
  before: Token[],
  after: Token[],
  align: (before: Token[], after: Token[]) => Step<Token>[] = alignMiddle,
): Step<Token>[] {
  const { start, end } = unchangedEnds(before, after, (one, other) => one?.key === other?.key)
  const pairs = (from: number, count: number, shift: number) =>
    Array.from({ length: count }, (_, at): Step<Token> => [before[from + at], after[from + at + shift]])
  return [
    ...pairs(0, start, 0),
    ...align(before.slice(start, before.length - end), after.slice(start, after.length - end)),
    ...pairs(before.length - end, end, after.length - before.length),
  ]
}

/**
 * An edit may delete, or insert, in several places, as when typed "**" makes a word bold. Otherwise all is new: letters that
 * two words happen to share would be confusing.
 */
function alignMiddle<Token extends Keyed>(before: Token[], after: Token[]): Step<Token>[] {
  const deleted = findAmong(after, before)
  if (deleted) return deleted.map(([old, token]) => [old, token])
  const inserted = findAmong(before, after)
  if (inserted) return inserted.map(([token, old]) => [old, token])
  const around = alignAroundKept(before, after)
  if (around) return around
  return [
    ...before.map((token): Step<Token> => [token, undefined]),
    ...after.map((token): Step<Token> => [undefined, token]),
  ]
}

/** Pairs the first thing that has kept its id, if there is one, and aligns what is on either side of it. */
function alignAroundKept<Token extends Keyed>(before: Token[], after: Token[]): Step<Token>[] | undefined {
  const places = new Map(after.map(({ id }, place) => [id, place]))
  for (const [at, old] of before.entries()) {
    const place = old.id === undefined ? undefined : places.get(old.id)
    if (place === undefined || after[place]?.key !== old.key) continue
    return [
      ...alignTokens(before.slice(0, at), after.slice(0, place)),
      [old, after[place]],
      ...alignTokens(before.slice(at + 1), after.slice(place + 1)),
    ]
  }
  return undefined
}

/** Pairs all tokens with the few that are among them in the same order, if they are. */
function findAmong<Token extends Keyed>(
  few: Token[],
  all: Token[],
): [Token, Token | undefined][] | undefined {
  let next = 0
  const pairs = all.map((token): [Token, Token | undefined] => [
    token,
    few[next]?.key === token.key ? few[next++] : undefined,
  ])
  return next === few.length ? pairs : undefined
}
