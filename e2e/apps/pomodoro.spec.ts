import type { Page } from '@playwright/test'
import { expect } from '../accounts/journey.ts'
import { sandboxNotice, test } from './appOwner.ts'

test.use({ expectedErrors: [new RegExp(`${sandboxNotice.source}|ERR_FAILED`)] })

test('a timer keeps its length if somebody presses Start before it has loaded', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  await apps.installSample('pomodoro')
  const timer = page.getByRole('region', { name: 'Pomodoro' })
  const view = timer.locator('iframe').contentFrame()
  const open = async () => {
    await visitor.button('plugin').click()
    await page.getByRole('menuitem', { name: 'Pomodoro', exact: true }).click()
  }
  const settings = '**/state/settings/timer'
  await page.goto('/')
  await open()
  const isStored = page.waitForResponse((response) => response.request().method() === 'PUT')
  await view.getByRole('button', { name: 'Longer' }).click()
  await isStored
  await timer.getByRole('button', { name: visitor.text('close') }).click()

  let asked = 0
  await page.route(settings, async (route) => {
    // The first question is lost, and the second answer is late.
    if (asked++ === 0) return route.abort()
    await new Promise((resolve) => setTimeout(resolve, 1000))
    await route.continue()
  })
  await open()
  await view.getByRole('button', { name: 'Start' }).click()
  await expect(view.getByRole('timer')).toHaveText(/^29:/)
})

test('a timer that was paused on another device does not end here, and stays paused', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  await apps.installSample('pomodoro')
  await page.clock.install()
  const open = async (place: Page) => {
    await place.goto('/')
    await place.getByRole('button', { name: visitor.text('plugin'), exact: true }).click()
    await place.getByRole('menuitem', { name: 'Pomodoro', exact: true }).click()
    return place.getByRole('region', { name: 'Pomodoro' }).locator('iframe').contentFrame()
  }
  const isStored = (place: Page) =>
    place.waitForResponse((response) => response.request().method() === 'PUT' && response.ok())
  const view = await open(page)
  const isStarted = isStored(page)
  await view.getByRole('button', { name: 'Start' }).click()
  await isStarted

  const other = await page.context().newPage()
  const otherView = await open(other)
  const isPaused = isStored(other)
  await otherView.getByRole('button', { name: 'Pause' }).click()
  await isPaused

  await page.clock.fastForward('26:00')
  await expect(view.getByRole('button', { name: 'Start', exact: true })).toBeVisible()
  await expect(view.getByRole('heading')).toHaveText('Focus')
  await expect(view.getByRole('timer')).toHaveText(/^24:/)

  // One that was started there goes on, though this window still offers to start it.
  const isGoingOn = isStored(other)
  await otherView.getByRole('button', { name: 'Start', exact: true }).click()
  await isGoingOn
  await page.clock.fastForward('05:00')
  await view.getByRole('button', { name: 'Start', exact: true }).click()
  await expect(view.getByRole('timer')).toHaveText(/^19:/)
})

test('a press counts after one whose answer was lost', async ({ page, visitor, account, apps }) => {
  await visitor.register(account)
  await apps.installSample('pomodoro')
  await page.goto('/')
  await visitor.button('plugin').click()
  await page.getByRole('menuitem', { name: 'Pomodoro', exact: true }).click()
  const view = page.getByRole('region', { name: 'Pomodoro' }).locator('iframe').contentFrame()
  const settings = '**/state/settings/timer'
  let isDown = false
  await page.route(settings, async (route) => {
    if (isDown) return route.abort()
    if (route.request().method() !== 'PUT') return route.continue()
    // It arrives all the same.
    await route.fetch()
    isDown = true
    return route.abort()
  })
  await view.getByRole('button', { name: 'Start' }).click()
  await expect(view.getByRole('alert')).toBeVisible()
  await page.unroute(settings)
  const isStored = page.waitForResponse((response) => response.request().method() === 'PUT')
  await view.getByRole('button', { name: 'Pause' }).click()
  await isStored
  await expect(view.getByRole('alert')).toBeHidden()
  await expect(view.getByRole('button', { name: 'Start', exact: true })).toBeVisible()
})

test('the settings name only those Apps that notify for this user, not for the last one of the browser', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  await apps.installSample('pomodoro')
  const known = {
    'cloud.quenzo.pomodoro': { label: 'Pomodoro', enabled: true },
    'org.example.diary': { label: "Ann's diary", enabled: true },
  }
  await page.goto('/')
  await page.evaluate(
    (apps) => localStorage.setItem('quenzo:app-notification-preferences:v1', apps),
    JSON.stringify(known),
  )
  await page.goto('/settings?tab=notifications')
  await expect(page.getByText('Pomodoro', { exact: true })).toBeVisible()
  await expect(page.getByText("Ann's diary")).toBeHidden()
})
