import { type Move, moveRow } from '../../ui/sortable/rowOrder.ts'

/** Returns the new order and the side of the assistant, which is always first or last. */
export function reorderMobileNavItems(titles: readonly string[], move: Move) {
  const isDropInFirstHalf = titles.indexOf(move.beside) < titles.length / 2
  const isAtStart = move.key === 'ai' ? isDropInFirstHalf : titles[0] === 'ai'
  return { order: moveRow(titles, move), side: isAtStart ? 'start' : 'end' } as const
}
