import { useState } from 'react'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import '../../styles.css'
import { initTranslations } from '../../../texts/translations.ts'
import { ScrollArea } from './ScrollArea.tsx'

beforeAll(async () => {
  await initTranslations()
})

beforeEach(() => page.viewport(390, 700))

const areaOf = (container: HTMLElement) => {
  const area = container.querySelector<HTMLElement>('.scroll-area')
  if (!area) throw new Error('no scroll area')
  return area
}

/** A list whose pages each take `delay` milliseconds to load. */
function Pages({ last, height, delay }: { last: number; height: number; delay: number }) {
  const [pages, setPages] = useState([1])
  const [isLoading, setLoading] = useState(false)
  const loadMore = () => {
    if (isLoading || pages.length === last) return
    setLoading(true)
    setTimeout(() => {
      setPages([...pages, pages.length + 1])
      setLoading(false)
    }, delay)
  }
  return (
    <ScrollArea className="h-[600px]" onBottom={loadMore}>
      {pages.map((number) => (
        <p key={number} style={{ height }}>
          Page {number}
        </p>
      ))}
    </ScrollArea>
  )
}

test('scrolling to the end faster than pages load still reaches the last page', async () => {
  const { container } = await render(<Pages last={6} height={700} delay={120} />)
  const area = areaOf(container)
  const reading = setInterval(() => area.scrollTo({ top: area.scrollHeight }), 30)
  await expect.element(page.getByText('Page 6')).toBeInTheDocument()
  clearInterval(reading)
})

test('loads pages until the area is filled, and no further', async () => {
  await render(<Pages last={50} height={250} delay={0} />)
  await expect.element(page.getByText('Page 3')).toBeInTheDocument()
  await new Promise((resolve) => setTimeout(resolve, 700))
  expect(page.getByText(/Page/).elements()).toHaveLength(3)
})

test.each([
  { travel: 110, shown: 'Pull to refresh', refreshes: false },
  { travel: 140, shown: 'Release to refresh', refreshes: true },
])('pulling the list down by $travel pixels offers "$shown"', async ({ travel, shown, refreshes }) => {
  const refresh = vi.fn(async () => {})
  const { container } = await render(
    <ScrollArea onRefresh={refresh} fixMobileTopBar>
      Notes
    </ScrollArea>,
  )
  const target = areaOf(container)
  const header = container.querySelector('[data-mobile-fixed-header-spacer]')?.clientHeight ?? Infinity
  const touch = (type: string, clientY: number) => {
    const finger = new Touch({ identifier: 1, target, clientX: 100, clientY })
    target.dispatchEvent(
      new TouchEvent(type, { touches: type === 'touchend' ? [] : [finger], cancelable: true }),
    )
  }
  touch('touchstart', 50)
  touch('touchmove', 50 + travel)
  await expect.element(page.getByText(shown)).toBeVisible()
  expect(target.style.paddingTop).toBe(`${travel / 2}px`)
  expect(page.getByText(shown).element().getBoundingClientRect().top).toBeGreaterThan(header)
  touch('touchend', 50 + travel)
  await expect.element(page.getByText(shown)).not.toBeInTheDocument()
  expect(refresh).toHaveBeenCalledTimes(refreshes ? 1 : 0)
})

test('what a link leads to is below the header of phones', async () => {
  await render(
    <ScrollArea className="h-[600px]" fixMobileTopBar>
      <div className="h-[900px]" />
      <h2 className="mb-[900px]">Chapter</h2>
    </ScrollArea>,
  )
  const heading = page.getByRole('heading').element()
  heading.scrollIntoView()
  expect(heading.getBoundingClientRect().top).toBe(56)
})

test('a press on the header of phones reaches nothing that has scrolled below it', async () => {
  const { container } = await render(
    <ScrollArea className="h-[600px]" fixMobileTopBar>
      <button type="button" className="h-[900px] w-full">
        Archive
      </button>
    </ScrollArea>,
  )
  areaOf(container).scrollTop = 200
  const under = (y: number) => document.elementFromPoint(100, y)?.textContent
  expect([under(2), under(40), under(70)]).toEqual(['', '', 'Archive'])
})
