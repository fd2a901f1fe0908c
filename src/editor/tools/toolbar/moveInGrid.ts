import type { KeyboardEvent } from 'react'
import { inlineKey } from '../../../platform/inlinePosition.ts'

/** Moves the focus between buttons or menu items as they stand, also from one grid to the next. */
export function moveInGrid(event: KeyboardEvent<HTMLElement>) {
  const { target, currentTarget } = event
  const key = inlineKey(event.key)
  if (!(target instanceof HTMLElement)) return
  const items = [...currentTarget.querySelectorAll<HTMLElement>('button, [role="menuitem"]')]
  const at = items.indexOf(target)
  if (at < 0) return
  let next: HTMLElement | undefined
  if (key === 'ArrowLeft') next = items[at - 1]
  else if (key === 'ArrowRight') next = items[at + 1]
  else if (key === 'ArrowUp') next = nearestInRow(items.slice(0, at).reverse(), target)
  else if (key === 'ArrowDown') next = nearestInRow(items.slice(at + 1), target)
  if (!next) return
  event.preventDefault()
  event.stopPropagation()
  next.focus()
}

/** The item in the next row that is nearest to a column. */
function nearestInRow(items: HTMLElement[], from: HTMLElement): HTMLElement | undefined {
  const { top, left } = from.getBoundingClientRect()
  const distance = (item: HTMLElement) => Math.abs(item.getBoundingClientRect().left - left)
  const isInRow = (item: HTMLElement, row: number) => Math.abs(item.getBoundingClientRect().top - row) < 8
  const first = items.find((item) => !isInRow(item, top))
  const row = first?.getBoundingClientRect().top ?? 0
  return items.filter((item) => isInRow(item, row)).sort((a, b) => distance(a) - distance(b))[0]
}
