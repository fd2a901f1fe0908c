import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { MarkdownRender } from '../../markdown/MarkdownRender.tsx'
import { ThemeProvider } from '../../ui/controls/theme/ThemeProvider.tsx'
import { ArticleOutline } from './ArticleOutline.tsx'

test('an entry leads to its heading below others that the outline leaves out', async () => {
  await page.viewport(1400, 800)
  const content = '> # Quoted\n\n# One\n\nUnderlined\n---\n\n## _Two_ $x$\n\n# Three'
  const { container } = await render(
    <ThemeProvider>
      <main data-public-share-content>
        <MarkdownRender content={content} isShareMode />
      </main>
      <ArticleOutline content={content} />
    </ThemeProvider>,
  )
  const outline = page.getByRole('complementary')
  for (const name of ['One', 'Two', 'Three']) {
    await outline.getByRole('button', { name: new RegExp(name) }).click()
    await expect.poll(() => container.querySelector('[data-nav-target]')?.textContent).toContain(name)
  }
})
