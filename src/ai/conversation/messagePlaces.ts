const marked = '[data-ai-message-index]'

const indexOf = (element: Element | null | undefined): number => {
  const message = element?.matches(marked) ? element : element?.querySelector(marked)
  return Number(message?.getAttribute('data-ai-message-index') ?? -1)
}

export const findMessage = (column: Element, index: number) =>
  column.querySelector(`[data-ai-message-index="${index}"]`)

/** Whether any message between two others is not rendered yet. */
export const hasPlaceBetween = (column: Element, from: number, to: number) =>
  [...column.children].some((child) => {
    const index = child.matches(marked) ? indexOf(child) : -1
    return index >= Math.min(from, to) && index <= Math.max(from, to)
  })

/** Finds the message in the middle of the viewport by binary search. */
export function middleMessage(area: Element, column: Element): number {
  const { top, height } = area.getBoundingClientRect()
  const middle = top + height / 2
  const places = column.getElementsByClassName('message-place')
  let [low, high] = [0, places.length - 1]
  while (low < high) {
    const at = Math.floor((low + high) / 2)
    const bottom = places[at]?.getBoundingClientRect().bottom ?? 0
    if (bottom < middle) low = at + 1
    else high = at
  }
  return Math.max(0, indexOf(places[low]))
}
