import { searchKey, startSearchProviders } from '../../service/ai/search/testSearchProviders.ts'
import { expect, test } from '../accounts/journey.ts'
import type { Visitor } from '../accounts/Visitor.ts'

test.use({ serviceSettings: { hasDemoModel: true } })

let providers: Awaited<ReturnType<typeof startSearchProviders>>
test.beforeAll(async () => {
  providers = await startSearchProviders()
})
test.afterAll(() => providers.close())

test.beforeEach(({ visitor, account }) => visitor.register(account))

async function addProvider(visitor: Visitor, name: string) {
  const { page } = visitor
  await page.getByRole('button', { name: visitor.text('add-search-provider') }).click()
  await page.getByRole('button', { name: visitor.text('search-provider') }).click()
  await page.getByRole('menuitemradio', { name }).click()
  await page.getByLabel('API Key', { exact: true }).fill(searchKey)
  await visitor.button('save-and-use').click()
  await expect(page.getByRole('button', { name: `${visitor.text('edit')}: ${name}` })).toBeVisible()
}

async function switchWebSearchOn(visitor: Visitor) {
  const { page } = visitor
  await page.goto('/ai', { waitUntil: 'networkidle' })
  await visitor.button('more').last().click()
  await page
    .getByRole(visitor.isOnPhone ? 'button' : 'menuitem', { name: visitor.text('web-search') })
    .click()
  await page.keyboard.press('Escape')
}

async function ask(visitor: Visitor, text: string) {
  const name = visitor.text(visitor.isOnPhone ? 'message' : 'search-quenzo-content-or-help-create')
  const field = visitor.page.getByRole('textbox', { name })
  await field.fill(text)
  await field.press('Enter')
}

test('another search provider takes over in the middle of a conversation', { tag: '@phone' }, async ({
  page,
  visitor,
}) => {
  await page.goto('/settings?tab=ai&aiTab=search', { waitUntil: 'networkidle' })
  await addProvider(visitor, 'Exa')
  await addProvider(visitor, 'Tavily')
  await page.getByRole('switch', { name: visitor.text('automatic-provider-rotation') }).click()

  await switchWebSearchOn(visitor)
  const answers = page.locator('.conversation').getByText(/The last ferry leaves at nine/)
  await ask(visitor, '/web ferry')
  await expect(answers).toHaveCount(1)
  providers.exhausted.add('tavily')
  await ask(visitor, '/web ferry once more')
  await expect(answers).toHaveCount(2)

  await page.goto('/settings?tab=ai&aiTab=search')
  await expect(page.getByRole('button', { name: `${visitor.text('use')}: Tavily` })).toBeVisible()
})

test.describe(() => {
  test.use({ expectedErrors: [/api\/chat|request failed/] })

  test('without a search provider, people are led to the settings', async ({ page, visitor }) => {
    await switchWebSearchOn(visitor)
    await ask(visitor, 'Ferries')
    await expect(visitor.message('web-search-unavailable')).toBeVisible()
    await visitor.button('go-to-settings').click()
    await expect(page).toHaveURL(/tab=ai/)
    await page.goBack()
    await ask(visitor, 'Boats')
    await expect(page.locator('.conversation').getByText('demo model')).toBeVisible()
  })
})
