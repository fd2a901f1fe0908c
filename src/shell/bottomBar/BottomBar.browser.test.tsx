import { BrowserRouter, useLocation } from 'react-router'
import { beforeAll, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import '../../ui/styles.css'
import { builtInItems, type RouterItem } from '../../stores/frame/navigationItems.ts'
import { initTranslations } from '../../texts/translations.ts'
import { Bar } from './BottomBar.tsx'

const [home, notes, ai] = ['quenzo', 'notes', 'ai'].flatMap((name) =>
  builtInItems.filter(({ title }) => title === name),
)

function BarOfPage({ items }: { items: RouterItem[] }) {
  const { pathname } = useLocation()
  return <Bar items={items} active={items.find(({ href }) => href === pathname)} />
}

async function open(path: string, titles: (RouterItem | undefined)[]) {
  window.history.replaceState(null, '', path)
  const items = titles.filter((item) => item !== undefined)
  const { container } = await render(
    <BrowserRouter>
      <BarOfPage items={items} />
    </BrowserRouter>,
  )
  return {
    state: () => container.querySelector('nav')?.dataset.liquidState,
    /** The left edge of the pill. */
    dock: () => container.querySelector('[data-mobile-ai-dock]')?.getBoundingClientRect().left,
  }
}

const links = page.getByRole('navigation').getByRole('link')

beforeAll(async () => {
  await initTranslations()
  await page.viewport(390, 500)
})

test('becomes the dock of the assistant, and an ordinary bar again by its round button', async () => {
  const { state, dock } = await open('/notes', [home, notes, ai])
  await links.last().click()
  await expect.poll(state).toBe('active')
  expect(window.location.pathname).toBe('/ai')
  // After the round button and the gap.
  await expect.poll(dock).toBe(18 + 56 + 8)

  await links.click()
  await expect.poll(state).toBe('idle')
  expect(window.location.pathname).toBe('/')
  expect(links.elements()).toHaveLength(3)
})

test('has the dock at the side of the assistant, and alone there where nothing leads back', async () => {
  const { dock } = await open('/ai', [ai, notes])
  await expect.poll(dock).toBe(18)
  await expect.element(links).toHaveAttribute('href', '/notes')
})

test('leads nowhere when the assistant is its only entry', async () => {
  await open('/ai', [ai])
  expect(links.elements()).toHaveLength(0)
})
