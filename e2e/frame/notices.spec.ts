import { expect, test } from '../accounts/journey.ts'
import { holdBack } from '../feed/reading.ts'
import { writeElsewhere } from '../notes/writing.ts'

test('who hides notices finds them in the settings', async ({ page, visitor, account }) => {
  await visitor.ask('sign-up/email', { ...account, name: 'Ada' })
  await visitor.endTour()
  await page.goto('/')
  const notice = page.getByText(visitor.text('moving-from-another-app'))
  await expect(notice).toBeVisible()
  await page.goto('/settings?tab=prefer')
  const saved = page.waitForResponse(/config\.set/)
  await page.getByRole('switch', { name: visitor.text('hide-notification') }).click()
  await saved
  await page.goto('/')
  await expect(page.getByRole('textbox').first()).toBeVisible()
  await expect
    .poll(() => page.evaluate(() => localStorage.getItem('quenzo-floating-notification-history')))
    .toContain('import-onboarding')
  await expect(notice).toBeHidden()
  await page.goto('/settings?tab=notifications')
  await expect(notice).toBeVisible()
})

test('a dismissed notice can be shown again from the settings', async ({ page, visitor, account }) => {
  await visitor.ask('sign-up/email', { ...account, name: 'Ada' })
  await visitor.endTour()
  await page.goto('/')
  const notice = page.getByRole('status').filter({ hasText: visitor.text('moving-from-another-app') })
  const saved = page.waitForResponse(/config\.set/)
  await visitor.button('dismiss-notification').click()
  await saved
  await expect(notice).toBeHidden()
  await page.goto('/settings?tab=notifications')
  const restored = page.waitForResponse(/config\.set/)
  await visitor.button('show-again').click()
  await restored
  await page.goto('/')
  await expect(notice).toBeVisible()
})

test('the notice for newcomers leaves the way to the sidebar free, and waits while a dialog is open', {
  tag: '@phone',
}, async ({ page, visitor, account }) => {
  // Without dismissing it.
  await visitor.ask('sign-up/email', { ...account, name: 'Ada' })
  await visitor.endTour()
  await page.goto('/')
  const notice = page.getByRole('status').filter({ hasText: visitor.text('moving-from-another-app') })
  await expect(notice).toBeVisible()
  await page.keyboard.press('Control+k')
  await expect(page.getByRole('dialog', { name: visitor.text('global-search') })).toBeVisible()
  await expect(notice).toBeHidden()
  await page.keyboard.press('Escape')
  await expect(notice).toBeVisible()
  if (!visitor.isOnPhone) return
  await visitor.button('show-sidebar').click()
  await expect(notice).toBeHidden()
})

test('where the header is full, the notice for newcomers covers neither header nor composer', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.ask('sign-up/email', { ...account, name: 'Ada' })
  await visitor.endTour()
  await page.setViewportSize({ width: 768, height: 1024 })
  await page.goto('/')
  await expect(page.getByText(visitor.text('moving-from-another-app'))).toBeVisible()
  await page.getByRole('textbox').first().click()
  await visitor.button('collapse-sidebar').click()
  await visitor.button('search').click()
  await expect(page.getByRole('dialog', { name: visitor.text('global-search') })).toBeVisible()
})

test('on phones, the notice for newcomers moves no note, and leaves the button for a new one free', {
  tag: '@phone-only',
}, async ({ page, visitor, account }) => {
  await visitor.ask('sign-up/email', { ...account, name: 'Ada' })
  await visitor.endTour()
  await writeElsewhere(page, 'Oat milk')
  const answer = await holdBack(page, /onboarding\.state/)
  await page.goto('/')
  const note = page.getByText('Oat milk')
  await expect(note).toBeVisible()
  await answer.asked
  const place = await note.boundingBox()
  answer.release()
  await expect(page.getByText(visitor.text('moving-from-another-app'))).toBeVisible()
  expect(await note.boundingBox()).toEqual(place)
  await visitor.button('new-note').tap()
  await expect(page.getByRole('dialog')).toBeVisible()
})
