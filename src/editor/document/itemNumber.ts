import type { TNode } from 'platejs'

/** The number of a list item. The first item has no `listStart`, whether the list counts from 1 or from 0. */
export function itemNumber({ listStart, listRestartPolite }: TNode): number {
  if (typeof listStart === 'number') return listStart
  return listRestartPolite === 0 ? 0 : 1
}
