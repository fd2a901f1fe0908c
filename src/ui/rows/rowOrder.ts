export type Side = 'before' | 'after'

/** Where a row that people have taken goes. */
export interface Move {
  key: string
  beside: string
  side: Side
}

/** The row takes the place of the one that it is dropped on. No answer where a drop changes nothing. */
export function moveOnto(keys: readonly string[], key: string, target: string): Move | undefined {
  const from = keys.indexOf(key)
  const to = keys.indexOf(target)
  if (from === -1 || to === -1 || from === to) return undefined
  return { key, beside: target, side: from < to ? 'after' : 'before' }
}

/** The order after a move. It stays as it is where one of the two rows has gone since. */
export function moveRow(keys: readonly string[], { key, beside, side }: Move): string[] {
  const others = keys.filter((other) => other !== key)
  const place = others.indexOf(beside)
  if (place === -1 || others.length === keys.length) return [...keys]
  return others.toSpliced(side === 'after' ? place + 1 : place, 0, key)
}
