import type { Locator, Page } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import type { Visitor } from '../accounts/Visitor.ts'
import { writeElsewhere } from '../notes/writing.ts'

/** What another device would show. */
async function textsElsewhere(page: Page): Promise<string[]> {
  const input = encodeURIComponent(JSON.stringify({ 0: { json: { sortBy: 'createdAt' } } }))
  const [answer] = await (await page.request.get(`/trpc/note.list?batch=1&input=${input}`)).json()
  return answer.result.data.json.items.map(({ content }: { content: string }) => content)
}

async function choose(visitor: Visitor, card: Locator, command: string) {
  await card.getByRole('button', { name: visitor.text('more'), exact: true }).click()
  await visitor.page.getByRole('menuitem', { name: visitor.text(command), exact: true }).click()
}

test.beforeEach(({ visitor, account }) => visitor.register(account))

test('tasks are ticked in two cards at once, each by itself', async ({ page }) => {
  await writeElsewhere(page, '- [ ] buy\n- [ ] buy milk\n- [ ] *buy* bread')
  await writeElsewhere(page, '- [ ] call Ben')
  await page.goto('/')
  const boxes = page.getByRole('checkbox')
  await expect(boxes).toHaveCount(4)
  for (const place of [0, 1, 3]) await boxes.nth(place).click()
  for (const place of [0, 1, 3]) await expect(boxes.nth(place)).toBeChecked()
  await expect
    .poll(() => textsElsewhere(page))
    .toEqual(['- [x] call Ben', '- [x] buy\n- [ ] buy milk\n- [x] *buy* bread'])
})

test('a note is pinned, put away and brought back', async ({ page, visitor }) => {
  await writeElsewhere(page, 'Sow the beans')
  await writeElsewhere(page, 'Call Ben')
  await page.goto('/')
  const cards = page.getByRole('article')
  const beans = cards.filter({ hasText: 'beans' })
  await choose(visitor, beans, 'top')
  await expect(cards).toHaveText([/beans/, /Ben/])
  await choose(visitor, beans, 'archive')
  await expect(cards).toHaveText([/Ben/])

  await page.goto('/archived')
  await choose(visitor, beans, 'recovery')
  await expect(beans).toBeHidden()
  await page.goto('/')
  await choose(visitor, beans, 'trash')
  await expect(beans).toBeHidden()

  await page.goto('/trash')
  await choose(visitor, beans, 'recovery')
  await expect(beans).toBeHidden()
  await page.goto('/')
  await expect(cards).toHaveText([/beans/, /Ben/])
})

test.describe(() => {
  test.use({ expectedErrors: [/status of 400/] })

  test('a refused change leaves no trace but a message', async ({ page, visitor }) => {
    await writeElsewhere(page, '- [ ] call Ben')
    await page.goto('/')
    const refusal = { message: 'No room', code: -32600, data: { code: 'BAD_REQUEST', httpStatus: 400 } }
    await page.route(/note\.update/, (route) =>
      route.fulfill({ status: 400, json: [{ error: { json: refusal } }] }),
    )
    const card = page.getByRole('article')
    await card.getByRole('checkbox').click()
    await expect(page.getByText('No room')).toBeVisible()
    await expect(card.getByRole('checkbox')).not.toBeChecked()
    await choose(visitor, card, 'top')
    await card.getByRole('button', { name: visitor.text('more'), exact: true }).click()
    await expect(page.getByRole('menuitem', { name: visitor.text('top'), exact: true })).toBeVisible()
  })
})
