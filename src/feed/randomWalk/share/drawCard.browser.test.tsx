import { beforeAll, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import '../../../ui/styles.css'
import { initTranslations } from '../../../texts/translations.ts'
import { ThemeProvider } from '../../../ui/controls/theme/ThemeProvider.tsx'
import { drawCard } from './drawCard.ts'
import { ShareCard } from './ShareCard.tsx'
import { shareCardStyles } from './shareCardStyles.ts'

beforeAll(async () => {
  await initTranslations()
})

const ticket = shareCardStyles.find(({ id }) => id === 'ticket') ?? shareCardStyles[0]

async function showCard(content: string, title: string | null = null): Promise<HTMLElement> {
  const note = { type: 'QUENZ' as const, title, content, createdAt: '2026-01-03T10:00:00', attachments: [] }
  const { container } = await render(
    <ThemeProvider>
      <ShareCard ref={null} note={note} heading="Heading" excerpt="Excerpt" style={ticket} />
    </ThemeProvider>,
  )
  const card = container.querySelector<HTMLElement>('.share-card')
  if (!card) throw new Error('No card')
  return card
}

async function pixelsOf(picture: Blob) {
  const bitmap = await createImageBitmap(picture)
  const { width, height } = bitmap
  const context = new OffscreenCanvas(width, height).getContext('2d')
  context?.drawImage(bitmap, 0, 0)
  const at = (x: number, y: number) => [...(context?.getImageData(x, y, 1, 1).data ?? [])]
  return { width, height, at }
}

test.each([
  ['a note with a title', 'a'.repeat(600), 'Heading', 'HeadingExcerpt'],
  ['a long one', 'a'.repeat(601), 'Heading', 'a'.repeat(601)],
  ['a note that begins with its title', '# Heading\n\n-5 °C', 'Heading', 'Heading-5 °C'],
  ['a note without a title', '-5 °C #frost', null, '-5 °C #frost'],
])('the card of %s', async (_, content, title, text) => {
  const card = await showCard(content, title)
  expect(card.textContent).toContain(`QUENZ${text}DATE`)
})

test('a card has all rows of a long table', async () => {
  const card = await showCard(`| a |\n|---|\n${'| 1 |\n'.repeat(12)}`)
  const rows = [...card.querySelectorAll('tbody tr')]
  expect(rows.filter((row) => row.checkVisibility())).toHaveLength(12)
  expect(card.querySelector('.pagination')).toBeNull()
})

test('the picture has the diagrams that nobody has scrolled to, and holes where the ticket was torn off', async () => {
  const card = await showCard(
    `${'Many words. '.repeat(600)}\n\n\`\`\`mermaid\nflowchart LR\n A --> B\n\`\`\``,
  )
  const { width, height, at } = await pixelsOf(await drawCard(card))
  expect([width, height]).toEqual([720, card.offsetHeight * 2])
  expect(at(14, 2)[3]).toBe(0)
  expect(at(44, 2)).toEqual([0xf1, 0xf0, 0xec, 255])

  const diagram = card.querySelector('.diagram img')?.getBoundingClientRect()
  const { left, top } = card.getBoundingClientRect()
  if (!diagram) throw new Error('No diagram')
  const row = Math.round((diagram.top + diagram.height / 2 - top) * 2)
  const start = Math.round((diagram.left - left) * 2)
  const colours = Array.from({ length: Math.floor(diagram.width * 2) }, (_, x) => at(start + x, row).join())
  expect(new Set(colours).size).toBeGreaterThan(1)
})

test('a text that is too long for a canvas of this browser ends after a whole block', async () => {
  const limit = 4000
  const read = CanvasRenderingContext2D.prototype.getImageData
  vi.spyOn(CanvasRenderingContext2D.prototype, 'getImageData').mockImplementation(function (
    this: CanvasRenderingContext2D,
    ...area
  ) {
    return this.canvas.height > limit ? new ImageData(1, 1) : read.apply(this, area)
  })
  const card = await showCard('One of many paragraphs.\n\n'.repeat(400))
  const whole = card.offsetHeight
  const { height } = await pixelsOf(await drawCard(card))
  expect(height).toBeLessThanOrEqual(limit)
  expect(height).toBeGreaterThan(limit * 0.8)
  expect(card.offsetHeight).toBe(whole)
})
