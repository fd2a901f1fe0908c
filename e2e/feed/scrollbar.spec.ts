import { expect, test } from '../accounts/journey.ts'
import { callElsewhere } from '../notes/writing.ts'

test('a list that just needs a scrollbar keeps still', async ({ page, visitor, account }) => {
  await visitor.register(account)
  for (const words of [60, 50, 70, 55]) {
    await callElsewhere(page, 'note.create', { content: 'harbour letter garden winter '.repeat(words) })
  }
  for (let height = 600; height <= 1100; height += 50) {
    await page.setViewportSize({ width: 1280, height })
    await page.goto('/')
    await expect(page.getByRole('article')).toHaveCount(4)
    const places = () =>
      page
        .getByRole('article')
        .evaluateAll((cards) => cards.map((card) => card.getBoundingClientRect().width))
    await page.waitForTimeout(500)
    const seen = new Set<string>()
    for (let look = 0; look < 10; look++) seen.add(String(await places()))
    expect(seen.size, `at a height of ${height}`).toBe(1)
  }

  const ends = await page
    .locator('.feed-head .composer, article')
    .evaluateAll((boxes) => boxes.map((box) => Math.round(box.getBoundingClientRect().right)))
  expect(Math.max(...ends.slice(1)), 'cards end where the composer above them does').toBe(ends[0])
})
