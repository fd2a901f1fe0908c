import { expect, test } from 'vitest'
import { render } from 'vitest-browser-react'
import '../../ui/styles.css'
import { type LegacyNote, toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import { ScrollArea } from '../../ui/controls/scrollArea/ScrollArea.tsx'
import { CardGrid } from './CardGrid.tsx'
import '../../feed/list/feed.css'

const notes = Array.from({ length: 120 }, (_, index) =>
  toLegacyNote({ id: `note ${index}`, createdAt: new Date(), updatedAt: new Date() }),
)

/** Higher than the estimate. */
const card = ({ id }: LegacyNote) => <p style={{ height: 300 }}>{id}</p>

const list = (count: number) => (
  <ScrollArea className="h-[600px] [--card-gap:0px]">
    <CardGrid notes={notes.slice(0, count)} columns={2} gap={0} card={card} />
  </ScrollArea>
)

test('up to a hundred cards stay mounted, with more only those near the viewport', async () => {
  const { container, rerender } = await render(list(100))
  const shown = () => container.querySelectorAll('[data-virtual-card-mounted="true"]').length
  await expect.poll(shown).toBe(100)
  expect(container.querySelector('.card-grid')?.clientHeight).toBe(50 * 300)

  await rerender(list(120))
  await expect.poll(shown).toBeLessThan(20)
})

test('cards out of sight keep their height for each width', async () => {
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

test('while further pages load, the list ends with its shortest column', async () => {
  const uneven = ({ id }: LegacyNote) => <p style={{ height: /[02]$/.test(id) ? 300 : 100 }}>{id}</p>
  const withMore = (hasMore: boolean) => (
    <ScrollArea className="h-[100px] [--card-gap:0px]">
      <CardGrid notes={notes.slice(0, 4)} columns={2} gap={0} hasMore={hasMore} card={uneven} />
    </ScrollArea>
  )
  const { container, rerender } = await render(withMore(true))
  const length = () => container.querySelector('.scroll-area')?.scrollHeight
  await expect.poll(length).toBe(200)
  await rerender(withMore(false))
  await expect.poll(length).toBe(600)
})
