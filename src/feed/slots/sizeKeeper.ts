import type { LegacyNote } from '../../contracts/legacyNote.ts'
import { cardHeights } from './CardHeights.ts'
import type { SizedGroup } from './placeCards.ts'

/**
 * Finds the sizes of a list's cards of one width; with a height, all are alike. A card that has kept its place keeps
 * its size: a further page must not have the thousands before it looked up again.
 */
export function sizeKeeper(width: number, height: number | undefined) {
  const alike = height === undefined ? undefined : { width, height, isMeasured: true }
  let known: readonly SizedGroup<LegacyNote>[] = []
  return (groups: readonly (readonly LegacyNote[])[]) => {
    known = groups.map((items, place) => {
      const before = known[place]
      if (before?.items === items) return before
      const sizeOf = (note: LegacyNote, index: number) =>
        alike ??
        (before?.items[index] === note ? before.sizes[index] : undefined) ??
        cardHeights.of(note.id, width)
      return { items, sizes: items.map(sizeOf) }
    })
    return known
  }
}
