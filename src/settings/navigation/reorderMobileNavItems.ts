import { type Move, moveRow } from '../../ui/sortable/rowOrder.ts'

/** The order of the bottom bar after a move, and the end at which the assistant then stands. */
export function reorderMobileNavItems(titles: readonly string[], move: Move) {
  const isDropInFirstHalf = titles.indexOf(move.beside) < titles.length / 2
  const isAtStart = move.key === 'ai' ? isDropInFirstHalf : titles[0] === 'ai'
  return { order: moveRow(titles, move), side: isAtStart ? 'start' : 'end' } as const
}
