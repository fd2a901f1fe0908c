import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import '../../shell/styles.css'
import { type LegacyNote, toLegacyNote } from '../../startup/contracts/legacyNote.ts'
import { ScrollArea } from '../ScrollArea.tsx'
import { CardGrid } from './CardGrid.tsx'
import './feed.css'

const notes = Array.from({ length: 120 }, (_, index) =>
  toLegacyNote({ id: `note ${index}`, createdAt: new Date(), updatedAt: new Date() }),
)

/** Higher than the list guesses. */
const card = ({ id }: LegacyNote) => <p style={{ height: 300 }}>{id}</p>

const list = (count: number) => (
  <ScrollArea className="h-[600px] [--card-gap:0px]">
    <CardGrid notes={notes.slice(0, count)} columns={2} gap={0} card={card} />
  </ScrollArea>
)

test('a hundred cards all stay, and with more the far ones go a few at a time', async () => {
  const { container, rerender } = await render(list(100))
  const shown = () => container.querySelectorAll('[data-virtual-card-mounted="true"]').length
  await expect.poll(shown, { timeout: 60_000 }).toBe(100)
  expect(container.querySelector('.card-grid')?.clientHeight).toBe(50 * 300)

  const counts = [shown()]
  const changes = new MutationObserver(() => counts.push(shown()))
  changes.observe(container, { childList: true, subtree: true })
  await rerender(list(120))
  await expect.poll(shown, { timeout: 60_000 }).toBeLessThan(20)
  changes.disconnect()
  const gone = counts.map((count, index) => (counts[index - 1] ?? count) - count)
  expect(Math.max(...gone)).toBeLessThan(20)
})

test('cards that rest far away keep the height of each width', async () => {
  const square = ({ id }: LegacyNote) => <p style={{ aspectRatio: 1 }}>{id}</p>
  const inWidth = (width: number) => (
    <ScrollArea className="h-[600px] [--card-gap:0px]">
      <div style={{ width }}>
        <CardGrid notes={notes.slice(0, 20)} columns={1} gap={0} card={square} />
      </div>
    </ScrollArea>
  )
  const { container, rerender } = await render(inWidth(300))
  const frames = async (count: number) => {
    for (let frame = 0; frame < count; frame++) await new Promise(requestAnimationFrame)
  }
  for (const width of [300, 200, 300, 200]) {
    await rerender(inWidth(width))
    await frames(5)
    await expect.poll(() => container.querySelector('.card-grid')?.clientHeight).toBe(20 * width)
    for (const top of [2000, 4000, 6000, 0]) {
      container.querySelector('.scroll-area')?.scrollTo({ top, behavior: 'instant' })
      await frames(5)
    }
  }
})

const wheel = (turn: WheelEventInit) => new WheelEvent('wheel', turn)
const scroll = () => new Event('scroll')
const move = (clientX: number) => new PointerEvent('pointermove', { clientX })
const scrolled = [wheel({ deltaY: -120 }), scroll()]

test.each([
  { when: 'the wheel scrolls them', events: scrolled, isReached: false },
  { when: 'a hand on the wheel shakes', events: [...scrolled, move(3)], isReached: false },
  { when: 'it moves to aim', events: [...scrolled, move(30)], isReached: true },
  { when: 'the wheel turns sideways', events: [...scrolled, wheel({ deltaX: 120 })], isReached: true },
  { when: 'the wheel zooms something in them', events: [wheel({ deltaY: 120 })], isReached: true },
  { when: 'a finger or a key scrolls', events: [scroll()], isReached: true },
  { when: 'text is being selected', events: [wheel({ deltaY: 120, buttons: 1 }), scroll()], isReached: true },
])(
  'the pointer reaches the cards when $when: $isReached, and soon in any case',
  async ({ events, isReached }) => {
    const { container } = await render(list(4))
    const reachesCard = () => document.elementFromPoint(50, 50)?.matches('p')
    await expect.poll(reachesCard).toBe(true)
    for (const event of events) container.querySelector('.scroll-area')?.dispatchEvent(event)
    expect(reachesCard()).toBe(isReached)
    await expect.poll(reachesCard).toBe(true)
  },
)

test('who clicks at once when the wheel stops hits what they see', async () => {
  const { container } = await render(list(4))
  const clicks: unknown[] = []
  container.addEventListener('click', ({ target }) => {
    if (target instanceof HTMLParagraphElement) clicks.push(target.textContent)
  })
  await expect.poll(() => document.elementFromPoint(50, 50)?.matches('p')).toBe(true)
  for (const event of scrolled) container.querySelector('.scroll-area')?.dispatchEvent(event)
  await userEvent.click(container, { position: { x: 50, y: 50 } })
  expect(clicks).toEqual(['note 0'])
})
