import { beforeAll, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import '../../ui/styles.css'
import { initTranslations } from '../../texts/translations.ts'
import { ArticleCardBody } from './ArticleCardBody.tsx'

beforeAll(async () => {
  await initTranslations()
})

const title = 'On writing things down before they are gone again'
const note = { id: 'a', title, content: 'text', attachments: [], metadata: {}, createdAt: '2024-05-05' }

test('an image that fails to load is replaced by a generated cover', async () => {
  const broken = { ...note, metadata: { coverUrl: 'data:image/png;base64,broken' } }
  const { container, rerender } = await render(<ArticleCardBody quenzoItem={broken} isExpanded={false} />)
  await expect.poll(() => container.querySelector('.cover-label')?.textContent).toBe('On writing things down')
  await rerender(<ArticleCardBody quenzoItem={broken} isExpanded={false} showAutoCover={false} />)
  expect(container.querySelector('.article-cover')).toBeNull()
})

test('only a truncated title has a tooltip', async () => {
  const { container } = await render(
    <>
      <p>Elsewhere</p>
      <ArticleCardBody quenzoItem={note} isExpanded={false} />
    </>,
  )
  const texts = () => page.elementLocator(document.body).getByText(title).elements().length
  const pointAtTitle = async () => {
    await page.getByText('Elsewhere').hover()
    await page.getByRole('heading').hover()
  }
  container.style.width = '600px'
  await pointAtTitle()
  await new Promise((resolve) => setTimeout(resolve, 600))
  expect(texts()).toBe(1)
  container.style.width = '120px'
  await pointAtTitle()
  await expect.poll(texts).toBe(2)
})
