import { expect, test } from '../accounts/journey.ts'
import { changeElsewhere, writeElsewhere } from '../notes/writing.ts'

test.use({ serviceSettings: { hasDemoModel: true } })

test('notes are found by words that they don’t hold, once a model may read them', { tag: '@phone' }, async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  await writeElsewhere(page, 'My car needs new tyres')
  const id = await writeElsewhere(page, 'Soup with beans')
  const search = page.getByRole('combobox', { name: visitor.text('global-search') })
  const openSearch = async () => {
    await page.goto('/')
    await visitor.button('search').click()
    await expect(search).toBeFocused()
  }
  const byMeaning = page.getByRole('button', { name: visitor.text('ai-search') })

  await openSearch()
  await search.fill('automobile')
  await expect(page.getByText(visitor.text('no-results'))).toBeVisible()
  await expect(byMeaning).toBeHidden()

  await page.goto('/settings?tab=ai&aiTab=models')
  await page
    .getByRole('button', { name: visitor.text('ai-feature-embedding') })
    .first()
    .click()
  await page.getByRole('option', { name: 'Demo' }).click()
  await expect(page.getByText(`2 ${visitor.text('sem-indexed-count')}`)).toBeVisible({ timeout: 20_000 })

  await openSearch()
  await expect(byMeaning).toBeVisible()
  if (visitor.isOnPhone) await byMeaning.click()
  else await search.press('Tab')
  await search.fill('automobile')
  await expect(page.getByRole('option')).toHaveText([/My car/])

  // Another note joins it as soon as it is about the same, below it if it is about more.
  await changeElsewhere(page, { id, content: 'Vehicle tax is due in March, and so are other bills' })
  await expect(async () => {
    await search.fill('')
    await expect(page.getByRole('option')).toHaveCount(0)
    await search.fill('automobile')
    await expect(page.getByRole('option')).toHaveText([/My car/, /Vehicle tax/], { timeout: 2000 })
  }).toPass()

  await page.goto('/')
  await visitor.button('open-random-walk').click()
  await expect(page.locator('.walk')).toHaveAttribute('data-phase', 'ready')
  const around = page.getByRole('button', { name: /My car|Vehicle tax/ }).filter({ hasText: 'Related' })
  await expect(around).toHaveCount(1)
})
