const region = '[data-fullscreen-editor] [data-editor-scroll-region]'

/** Pixels below the top of the text at which a heading counts as being read. */
const readingLine = 120

const headingsOnPage = () => document.querySelectorAll<HTMLElement>(`${region} :is(h1, h2, h3)`)

const textOf = ({ textContent }: HTMLElement) => textContent.replace(/[\u200B\uFEFF]/g, '').trim()

/** The number of the heading under which the reader is. */
export function headingBeingRead(): number {
  const line = (document.querySelector(region)?.getBoundingClientRect().top ?? 0) + readingLine
  return Math.max(
    0,
    [...headingsOnPage()].findLastIndex((heading) => heading.getBoundingClientRect().top <= line),
  )
}

export function findHeading({ index, text }: { index: number; text: string }): HTMLElement | undefined {
  const headings = [...headingsOnPage()]
  return headings[index] ?? headings.find((heading) => textOf(heading) === text)
}
