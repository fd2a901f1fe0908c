import type { TNode } from 'platejs'

/** The number of an item of a list. The first one stores none, whether the list counts from 1 or from 0. */
export function itemNumber({ listStart, listRestartPolite }: TNode): number {
  if (typeof listStart === 'number') return listStart
  return listRestartPolite === 0 ? 0 : 1
}
