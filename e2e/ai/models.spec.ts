import { providerAddresses } from '../../service/ai/models/providers.ts'
import { expect, test } from '../accounts/journey.ts'
import type { Visitor } from '../accounts/Visitor.ts'
import { holdBack } from '../feed/reading.ts'
import { goodKey, startProvider } from './standInProvider.ts'

let provider: Awaited<ReturnType<typeof startProvider>>
test.beforeAll(async () => {
  provider = await startProvider()
  providerAddresses.openrouter = provider.baseURL
})
test.afterAll(() => provider.close())

test.beforeEach(async ({ page, visitor, account }) => {
  await visitor.register(account)
  await page.goto('/settings?tab=ai', { waitUntil: 'networkidle' })
})

async function connect(visitor: Visitor, key: string) {
  const { page } = visitor
  await page.getByRole('button', { name: 'Custom' }).first().click()
  await page.getByRole('textbox', { name: 'Base URL' }).fill(provider.baseURL)
  await page.getByPlaceholder('API Key', { exact: true }).fill(key)
  await visitor.button('ai-connect-action').click()
}

test.describe(() => {
  test.use({ expectedErrors: [/aiKey\.upsert/] })

  test('a first key lets the assistant answer, a wrong one is refused in words', { tag: '@phone' }, async ({
    page,
    visitor,
  }) => {
    await connect(visitor, 'wrong')
    await expect(page.getByText('Incorrect API key')).toBeVisible()
    await page.getByPlaceholder('API Key', { exact: true }).fill(goodKey)
    await visitor.button('ai-connect-action').click()
    await expect(page.getByText(visitor.text('ai-provider-connected'))).toBeVisible()

    await page.goto('/ai', { waitUntil: 'networkidle' })
    const field = page.getByRole('textbox', {
      name: visitor.text(visitor.isOnPhone ? 'message' : 'search-quenzo-content-or-help-create'),
    })
    await field.fill('Hello')
    await field.press('Enter')
    await expect(page.getByRole('paragraph').getByText('Greetings from the provider')).toBeVisible()
  })
})

for (const place of ['the first form', 'the same form', 'another form']) {
  test(`the key of the next provider in ${place} stays when the one before is connected at last`, async ({
    page,
    visitor,
  }) => {
    const connected = page.getByText(visitor.text('ai-provider-connected'))
    if (place !== 'the first form') {
      await connect(visitor, goodKey)
      await expect(connected).toBeVisible()
      await expect(connected).toBeHidden()
      await visitor.button('add-provider').click()
    }
    const connecting = await holdBack(page, /aiKey\.upsert/)
    await connect(visitor, goodKey)
    await connecting.asked
    if (place === 'another form') {
      await visitor.button('cancel').click()
      await visitor.button('add-provider').click()
    }
    await page.locator('.ai-connect-tile').first().click()
    const key = page.getByPlaceholder('API Key', { exact: true })
    await key.fill('shown only once')
    connecting.release()
    await expect(connected).toBeVisible()
    await expect(page.getByRole('article')).toBeVisible()
    await expect(key).toHaveValue('shown only once')
  })
}

test('a model is found among hundreds by keyboard, tried, and switched off', { tag: '@phone' }, async ({
  page,
  visitor,
}) => {
  await connect(visitor, goodKey)
  await visitor.button('ai-tab-models').click()
  const chat = page.getByRole('button', { name: visitor.text('ai-feature-chat') }).first()
  await expect(chat).toContainText('gpt 4o')
  await chat.click()
  await page.keyboard.type('chat-499')
  await page.keyboard.press('Enter')
  await expect(chat).toContainText('chat 499')
  await page
    .getByRole('button', { name: `${visitor.text('ai-test-model')}: ${visitor.text('ai-feature-chat')}` })
    .click()
  await expect(page.getByText(visitor.text('ai-model-connection-ok'))).toBeVisible()
  await chat.click()
  await page.getByRole('option', { name: visitor.text('ai-feature-disabled') }).click()
  await expect(chat).toContainText(visitor.text('ai-search-models'))
})

test('each feature has its own model', async ({ page, visitor }) => {
  await connect(visitor, goodKey)
  await visitor.button('ai-tab-models').click()
  const models = { vision: 'gpt-4o', transcription: 'whisper-1', imageGeneration: 'gpt-image-1' }
  for (const [feature, model] of Object.entries(models)) {
    const picker = page.getByRole('button', { name: visitor.text(`ai-feature-${feature}`) }).first()
    await picker.click()
    await page.keyboard.type(model)
    await page.keyboard.press('Enter')
    await expect(picker).toContainText(model.replaceAll('-', ' '))
  }
  const { features } = await (await page.request.get('/api/chat/models')).json()
  expect(features).toEqual({ transcription: true, imageGeneration: true })
})

test('one silent provider keeps nobody from the models of the others', { tag: '@phone' }, async ({
  page,
  visitor,
}) => {
  await connect(visitor, goodKey)
  const silent = await startProvider()
  const second = { provider: 'custom', name: 'Second', key: goodKey, baseURL: silent.baseURL }
  await page.request.post('/trpc/aiKey.upsert?batch=1', { data: { 0: { json: second } } })
  silent.fallSilent()
  await page.goto('/settings?tab=ai&aiTab=models')
  const chat = page.getByRole('button', { name: visitor.text('ai-feature-chat') }).first()
  await expect(chat).toBeEnabled({ timeout: 20_000 })
  await chat.click()
  await page.keyboard.type('chat-499')
  await expect(page.getByRole('option')).toHaveCount(1)
  silent.close()
})

test('a link brings a whole configuration, and its key is nowhere to be seen', { tag: '@phone' }, async ({
  page,
  visitor,
}) => {
  const config = { baseUrl: provider.baseURL, apiKey: goodKey, llmModel: 'maker/chat-7' }
  await page.goto('/')
  await page.goto(`/settings?v=${encodeURIComponent(btoa(JSON.stringify(config)))}`)
  const dialog = page.getByRole('dialog', { name: visitor.text('import-ai-configuration') })
  await expect(dialog.getByText('maker/chat-7')).toBeVisible()
  await expect(dialog.getByText(goodKey)).toHaveCount(0)
  expect(page.url()).not.toContain('v=')
  await dialog.getByRole('button', { name: visitor.text('import') }).click()
  await expect(page.getByRole('article', { name: 'Imported AI' })).toBeVisible()
  await expect(dialog).toHaveCount(0)
  const catalog = await (await page.request.get('/api/chat/models')).json()
  expect(catalog.models.find(({ id }: { id: string }) => id === catalog.defaultModelId).name).toBe(
    'maker/chat-7',
  )
  await page.goBack()
  expect(page.url()).not.toContain('v=')
  await expect(dialog).toHaveCount(0)
})

for (const isBlocked of [false, true]) {
  test(`one click connects a provider${isBlocked ? ', where new windows are blocked' : ''}`, {
    tag: '@phone',
  }, async ({ page, visitor }) => {
    if (isBlocked) await page.evaluate(() => Object.assign(window, { open: () => null }))
    await page.getByRole('button', { name: 'OpenRouter' }).click()
    await visitor.button('ai-one-click-connect').click()
    await expect(page.getByRole('article', { name: 'OpenRouter' })).toBeVisible()
    await expect(page).toHaveURL(/tab=ai/)
  })
}

test('Back goes through the steps of the tab, Escape leaves the settings at once', async ({
  page,
  visitor,
}) => {
  await visitor.button('ai-tab-usage').click()
  await expect(page).toHaveURL(/aiTab=usage/)
  await page.goBack()
  await expect(visitor.button('ai-tab-providers')).toHaveAttribute('aria-current', 'page')
  await visitor.button('ai-tab-usage').click()
  await page.getByRole('button', { name: visitor.text('about') }).click()
  await expect(page).toHaveURL(/tab=about/)
  await page.keyboard.press('Escape')
  await expect(page).toHaveURL(/\/$/)
})
