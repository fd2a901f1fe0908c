import { inOrder, type RouterItem } from './navigationItems.ts'

export const mostMobileItems = 5
export const defaultMobileItems = ['quenzo', 'notes', 'ai']

type Side = 'start' | 'end'

/** Keeps the assistant at one end of the bottom bar, where its button has room to grow. */
export function orderMobileNav(titles: readonly string[], side?: Side): string[] {
  const unique = [...new Set(titles)]
  const place = unique.indexOf('ai')
  if (place <= 0 || place === unique.length - 1) return unique
  const others = unique.filter((title) => title !== 'ai')
  const isNearStart = place < unique.length / 2
  return (side ?? (isNearStart ? 'start' : 'end')) === 'start' ? ['ai', ...others] : [...others, 'ai']
}

function chosenSide(order: readonly string[]): Side | undefined {
  if (order[0] === 'ai') return 'start'
  return order.length === 0 || order.at(-1) === 'ai' ? 'end' : undefined
}

/** The bottom bar's items in the user's order. */
export function inMobileOrder(items: readonly RouterItem[], order: readonly string[]): RouterItem[] {
  const titles = inOrder(items, order).map(({ title }) => title)
  return inOrder(items, orderMobileNav(titles, chosenSide(order)))
}
