import { editorHandles } from '../../editor/surface/caret/focusLastEditor.ts'
import { keepInView } from '../../editor/surface/keepInView.ts'
import type { OutlinedText } from '../../markdown/outline/OutlinePanel.tsx'
import { prefersReducedMotion } from '../../platform/prefersReducedMotion.ts'

/** A heading is active above this many pixels from the top of the viewport. */
const readingLine = 120

export const findScrollRegion = () =>
  document.querySelector<HTMLElement>('[data-fullscreen-editor] [data-editor-scroll-region]')

/** The editor parses the end of a long text later. */
function parseAll() {
  const editor = findScrollRegion()?.querySelector('[data-slate-editor]')
  if (editor) editorHandles.get(editor)?.parseAll()
}

/**
 * Whether an element of the text starts below a y-coordinate. The editor skips layout of text out of sight, and measuring
 * an element would force it. Measuring the chunk around it is mostly enough.
 */
export function startsBelow(element: Element, line: number): boolean {
  const group = element.closest('[data-slate-chunk]')?.getBoundingClientRect()
  if (group && group.bottom <= line) return false
  if (group && group.top > line) return true
  return element.getBoundingClientRect().top > line
}

/** Up to this many screens, the text scrolls smoothly. */
const maxSmoothScreens = 2

function scrollToHeading(heading: HTMLElement) {
  const region = findScrollRegion()
  if (!region) return
  const distance = heading.getBoundingClientRect().top - region.getBoundingClientRect().top
  const isNear = Math.abs(distance) < maxSmoothScreens * region.clientHeight
  if (isNear && !prefersReducedMotion()) heading.scrollIntoView({ behavior: 'smooth', block: 'start' })
  else keepInView(() => heading, 'start')
}

/** The text in the editor, for the outline beside it. */
export const editedText: OutlinedText = {
  mode: 'editor',
  findHeadings: () => [...(findScrollRegion()?.querySelectorAll<HTMLElement>('h1, h2, h3') ?? [])],
  findReadingLine: () => (findScrollRegion()?.getBoundingClientRect().top ?? 0) + readingLine,
  startsBelow,
  complete: parseAll,
  scrollTo: scrollToHeading,
}
