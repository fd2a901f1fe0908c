import { expect, test } from 'vitest'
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
