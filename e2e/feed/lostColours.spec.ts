import { expect, test } from '../accounts/journey.ts'
import { writeElsewhere } from '../notes/writing.ts'

test.use({ expectedErrors: [/ERR_FAILED|without colours/] })

for (const file of ['highlightWorker', 'commonGrammars']) {
  test(`code in a card gets its colours after all when ${file} is lost once`, async ({
    page,
    visitor,
    account,
  }) => {
    let downloads = 0
    await page.route(`**/assets/${file}-*.js`, (route) =>
      downloads++ === 0 ? route.abort() : route.continue(),
    )
    await visitor.register(account)
    await writeElsewhere(page, '```rust\nfn main\n```')
    await page.goto('/')
    await expect(page.getByRole('article').locator('.hljs-keyword')).toHaveText('fn', { timeout: 20_000 })
    expect(downloads).toBeGreaterThan(1)
  })
}
