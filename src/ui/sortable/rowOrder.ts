export type Side = 'before' | 'after'

/** Moves a row next to another one. */
export interface Move {
  key: string
  beside: string
  side: Side
}

/** The row takes the position of the one it is dropped on. Returns undefined if the drop changes nothing. */
export function moveOnto(keys: readonly string[], key: string, target: string): Move | undefined {
  const from = keys.indexOf(key)
  const to = keys.indexOf(target)
  if (from === -1 || to === -1 || from === to) return undefined
  return { key, beside: target, side: from < to ? 'after' : 'before' }
}

/** The order after a move, unchanged if one of the two rows no longer exists. */
export function moveRow(keys: readonly string[], { key, beside, side }: Move): string[] {
  const others = keys.filter((other) => other !== key)
  const index = others.indexOf(beside)
  if (index === -1 || others.length === keys.length) return [...keys]
  return others.toSpliced(side === 'after' ? index + 1 : index, 0, key)
}
