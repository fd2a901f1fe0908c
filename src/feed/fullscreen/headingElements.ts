import { textsOnPage } from '../../editor/textsOnPage.ts'
import { beginsBelow } from './beginsBelow.ts'

/** Pixels below the top of the text at which a heading counts as being read. */
const readingLine = 120

export const findScrollRegion = () =>
  document.querySelector<HTMLElement>('[data-fullscreen-editor] [data-editor-scroll-region]')

const textOf = ({ textContent }: Element) => textContent.replace(/[\u200B\uFEFF]/g, '').trim()

/** Those that say something: the outline lists no others. */
const headingsIn = (region: HTMLElement | null) =>
  [...(region?.querySelectorAll<HTMLElement>('h1, h2, h3') ?? [])].filter(textOf)

/** The number of the heading under which the reader is. */
export function headingBeingRead(): number {
  const region = findScrollRegion()
  const line = (region?.getBoundingClientRect().top ?? 0) + readingLine
  return Math.max(
    0,
    headingsIn(region).findLastIndex((heading) => !beginsBelow(heading, line)),
  )
}

export function findHeading({ index, text }: { index: number; text: string }): HTMLElement | undefined {
  const region = findScrollRegion()
  const editor = region?.querySelector('[data-slate-editor]')
  if (editor) textsOnPage.get(editor)?.readAll()
  const headings = headingsIn(region)
  return headings[index] ?? headings.find((heading) => textOf(heading) === text)
}
