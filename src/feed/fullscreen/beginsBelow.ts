/**
 * Whether an element of the text begins below a line on the screen. Text out of sight is not laid out, and to ask for a
 * place in it would have it done: mostly the group of blocks around it is enough to know.
 */
export function beginsBelow(element: Element, line: number): boolean {
  const group = element.closest('[data-slate-chunk]')?.getBoundingClientRect()
  if (group && group.bottom <= line) return false
  if (group && group.top > line) return true
  return element.getBoundingClientRect().top > line
}
