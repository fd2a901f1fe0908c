import type { Page } from '@playwright/test'
import { type OnboardingState, tourSteps } from '../../src/contracts/onboarding/onboardingState.ts'
import { expect, test } from '../accounts/journey.ts'
import type { Account } from '../accounts/Visitor.ts'
import { beginDrawing } from '../composer/beginDrawing.ts'
import { Writer } from '../composer/Writer.ts'
import { holdBack } from '../feed/reading.ts'
import { callElsewhere } from '../notes/writing.ts'
import { openBlog, publish } from '../publishing/blogging.ts'

const layer = (page: Page) => page.locator('[data-onboarding-step]')
const expectStep = (page: Page, step: string) =>
  expect(layer(page)).toHaveAttribute('data-onboarding-step', step)

/** The light surrounds this text, and nothing covers it. */
const expectLit = (page: Page, text: string) =>
  expect
    .poll(async () => {
      const light = await page.locator('.guide-light[data-lit]').boundingBox()
      const lit = await page.getByText(text, { exact: true }).last().boundingBox()
      if (!light || !lit) return false
      const isOnTop = await page.evaluate(
        ({ x, y }) => document.elementFromPoint(x + 1, y + 1)?.closest('.guide-layer [role="menu"]') === null,
        lit,
      )
      return isOnTop && light.y <= lit.y && lit.y + lit.height <= light.y + light.height
    })
    .toBe(true)

/** Creates an account that has not seen the tour. */
async function arriveNew(page: Page, account: Account) {
  const data = { ...account, name: 'Ann' }
  expect((await page.request.post('/api/auth/sign-up/email', { data })).ok()).toBe(true)
  await page.goto('/')
}

/** Waits for the service: a reload drops what is still on its way there. */
const expectSaved = (page: Page, progress: Partial<OnboardingState>) =>
  expect
    .poll(async () => (await (await page.request.get('/trpc/onboarding.state')).json()).result.data.json)
    .toMatchObject(progress)

test('newcomers are shown round, also after a reload, and then left alone', { tag: '@phone' }, async ({
  page,
  account,
}) => {
  await arriveNew(page, account)
  await expectStep(page, 'welcome')
  for (const step of tourSteps) {
    await page.mouse.click(100, 300)
    await expectStep(page, step)
    // The first press opens the menu.
    if (step === 'homepage') {
      await page.mouse.click(100, 300)
      await expectLit(page, 'My blog')
    }
    if (step === 'resources') {
      await expectSaved(page, { step })
      await page.reload()
      await expectStep(page, step)
    }
    if (step === 'todo') await expect(page.getByText('Write down one thought')).toBeVisible()
    if (step === 'complete')
      await expect(page.locator('.tour-typed')).toHaveText(/(?:ask me something|below)\.$/)
  }
  await page.mouse.click(100, 300)
  await expect(layer(page)).toBeHidden()
  await expectSaved(page, { shouldStart: false })
  // The menu goes back in the history when it closes, which would abort the reload.
  await page.waitForFunction(() => !history.state?.__quenzoOverlayBack)
  await page.reload()
  await expect(page.getByText('Write down one thought')).toBeVisible()
  await expect(page.getByRole('menu')).toBeHidden()
  await expect(layer(page)).toBeHidden()
})

test('the keyboard goes on and leaves, once people have said so', async ({ page, account }) => {
  await arriveNew(page, account)
  await expectStep(page, 'welcome')
  for (const key of ['Enter', ' ', 'Enter']) await page.keyboard.press(key)
  await expectStep(page, 'homepage-content')
  page.once('dialog', (question) => question.dismiss())
  await page.keyboard.press('Escape')
  await expectStep(page, 'homepage-content')
  page.once('dialog', (question) => question.accept())
  await page.keyboard.press('Escape')
  await expect(layer(page)).toBeHidden()
  await expect(page.getByText('Write down one thought')).toBeVisible()
})

test('who leaves at once can write at once, and finds no notes of others', async ({ page, account }) => {
  await arriveNew(page, account)
  await expectStep(page, 'welcome')
  await page.keyboard.press('Escape')
  await expect(layer(page)).toBeHidden()
  const { json } = (await (await page.request.get('/trpc/note.list?input={"json":{}}')).json()).result.data
  expect(json.items).toEqual([])
})

test('a tour that was broken off leads nobody away from another page', async ({ page, account }) => {
  await arriveNew(page, account)
  await expectStep(page, 'welcome')
  for (const key of ['Enter', 'Enter', 'Enter', 'Enter']) await page.keyboard.press(key)
  await expectSaved(page, { step: 'companions' })
  const isAsked = page.waitForResponse(/onboarding\.state/)
  await page.goto('/trash')
  await isAsked
  await expect(page).toHaveURL('/trash')
  await expect(layer(page)).toBeHidden()
  await page.goto('/notes')
  await expectStep(page, 'companions')
})

test.describe('while the end can’t be saved', () => {
  test.use({ expectedErrors: [/onboarding\.dismiss/] })
  test('who leaves twice has left', async ({ page, account }) => {
    await page.route(/onboarding\.dismiss/, (route) => route.fulfill({ status: 500, body: '{}' }))
    await arriveNew(page, account)
    for (let attempt = 0; attempt < 2; attempt++) {
      await expectStep(page, 'welcome')
      const answer = page.waitForResponse(/onboarding\.dismiss/)
      await page.keyboard.press('Escape')
      await answer
      await expect(page.getByText('Could not save tour progress.').first()).toBeVisible()
    }
    await page.locator('[data-slate-editor]').click()
    await page.keyboard.type('At last')
    await expect(page.locator('[data-slate-editor]')).toContainText('At last')
  })
})

test('who has begun to write is not interrupted', async ({ page, account }) => {
  const answer = Promise.withResolvers<void>()
  await page.route(/onboarding\.state/, async (route) => {
    await answer.promise
    await route.continue()
  })
  await arriveNew(page, account)
  await page.locator('[data-slate-editor]').click()
  await page.keyboard.type('In the middle of')
  answer.resolve()
  await page.waitForResponse(/onboarding\.state/)
  await page.keyboard.type(' a sentence')
  await expect(page.locator('[data-slate-editor]')).toContainText('In the middle of a sentence')
  await expect(layer(page)).toBeHidden()
})

test('who has begun to draw is not interrupted', async ({ page, visitor, account }) => {
  const late = await holdBack(page, /onboarding\.state/)
  await arriveNew(page, account)
  await beginDrawing(new Writer(visitor))
  const answered = page.waitForResponse(/onboarding\.state/)
  late.release()
  await (await answered).finished()
  await page.waitForTimeout(500)
  await expect(layer(page)).toBeHidden()
})

test('the settings show the tour again, with a post of the own blog', { tag: '@phone' }, async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  await openBlog(page)
  await publish(page, 'Read by many')
  await callElsewhere(page, 'note.create', { content: 'A thought' })
  await page.goto('/notes')
  await visitor.openUserMenu()
  await page.getByText(visitor.isOnPhone ? 'Your account' : 'Settings', { exact: true }).click()
  await page.getByRole('button', { name: 'Replay' }).click()
  await expectStep(page, 'welcome')
  await expect(page).toHaveURL('/')
  for (const key of ['Enter', 'Enter', 'Enter']) await page.keyboard.press(key)
  await expectStep(page, 'homepage-content')
  const post = page.frameLocator('.guide-page').getByText('Read by many').first()
  await expect(post).toBeVisible()
  await expect(page.locator('.guide-light')).toHaveAttribute('data-lit')
})

test('going back while the tour restarts does not leave the application', { tag: '@phone-only' }, async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  await page.goto('/')
  await visitor.openUserMenu()
  await page.getByText('Settings', { exact: true }).click()
  await expect(page.getByText(visitor.text('logout'), { exact: true })).toBeHidden()
  await page.getByRole('button', { name: 'Your account', exact: true }).click()
  const hasGoneBack = Promise.withResolvers<void>()
  await page.route(/onboarding\.restart/, async (route) => {
    await hasGoneBack.promise
    await route.continue()
  })
  await page.getByRole('button', { name: 'Replay' }).click()
  await page.goBack()
  await expect(page).toHaveURL('/settings')
  const restarted = page.waitForResponse(/onboarding\.restart/)
  hasGoneBack.resolve()
  await (await restarted).finished()
  await expect(page).toHaveURL('/settings')
  await page.goBack()
  await expectStep(page, 'welcome')
})
