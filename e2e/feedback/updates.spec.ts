import type { Page } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import type { Visitor } from '../accounts/Visitor.ts'

declare global {
  interface Window {
    /** Set by the stand-ins for both applications. */
    isUpdateInstalled?: boolean
    lastFailedStep?: string
  }
}

/** Fakes the updater of an application. Each of its steps fails once. */
function installUpdater({ isPhone, apiOrigin }: { isPhone: boolean; apiOrigin: string }) {
  let state: Record<string, unknown> = { status: isPhone ? 'available' : 'idle', currentVersion: '1.2.0' }
  if (isPhone) state.availableVersion = '1.3.0'
  let report = (_state: unknown) => {}
  const failed = new Set<string>()
  const change = (changes: object) => {
    state = { ...state, ...changes }
    report(state)
    return state
  }
  const step = (name: string, begin: object, run: () => object) => async () => {
    if (failed.has(name)) return run()
    failed.add(name)
    window.lastFailedStep = name
    if (!isPhone) change(begin)
    throw new Error('offline')
  }
  const install = () => {
    if (isPhone && !state.isAllowed) {
      // The user allows it in the system's settings, and comes back.
      setTimeout(() => {
        change({ isAllowed: true, requiresPermission: false })
        document.dispatchEvent(new Event('visibilitychange'))
      }, 2000)
      return change({ requiresPermission: true })
    }
    window.isUpdateInstalled = true
    return state
  }
  const updater = {
    getUpdateState: async () => state,
    checkForUpdates: step('check', { status: 'checking' }, () =>
      change({ status: 'available', availableVersion: '1.3.0' }),
    ),
    downloadUpdate: step('download', { status: 'downloading', percent: 12 }, () => {
      setTimeout(() => change({ status: 'ready' }), 2000)
      return change({ status: 'downloading', percent: 50, transferred: 1_572_864, total: 3_145_728 })
    }),
    installUpdate: step('install', {}, install),
  }
  if (!isPhone) {
    localStorage.setItem('quenzoEndpoint', apiOrigin)
    window.quenzoDesktop = {
      platform: 'darwin',
      signIn: async () => ({ ok: true }),
      ...updater,
      onUpdateState(listener) {
        report = listener
        return undefined
      },
    }
    return
  }
  const methods: Record<string, () => Promise<object>> = {
    ...updater,
    getState: updater.getUpdateState,
    hasSession: async () => ({ hasSession: true }),
    getAppInfo: async () => ({ version: '1.2.0', build: '34' }),
  }
  window.quenzoPhone = { platform: 'android', call: async (_, method) => methods[method]?.() }
}

const dialogOf = (page: Page) =>
  page
    .getByRole('dialog')
    .filter({ has: page.getByText('v1.2.0', { exact: false }) })
    .last()

async function press(page: Page, visitor: Visitor, key: string) {
  await dialogOf(page)
    .getByRole('button', { name: visitor.text(key), exact: true })
    .click()
}

test.beforeEach(async ({ page, visitor, account, service }) => {
  await visitor.register(account)
  await page.addInitScript(installUpdater, { isPhone: visitor.isOnPhone, apiOrigin: service.origin })
})

test('the desktop application is updated, though each step fails once', async ({ page, visitor }) => {
  await page.goto('/settings?tab=about')
  await visitor.button('check-for-updates').click()
  await press(page, visitor, 'retry')
  await press(page, visitor, 'download-update')
  await press(page, visitor, 'retry')
  await press(page, visitor, 'download-update')
  await expect(page.getByRole('progressbar')).toHaveAttribute('value', '50')
  await expect(page.getByText('1.5 MB / 3.0 MB')).toBeVisible()
  await press(page, visitor, 'restart-and-install')
  expect(await page.evaluate(() => window.isUpdateInstalled)).toBeUndefined()
  await press(page, visitor, 'restart-and-install')
  await expect.poll(() => page.evaluate(() => window.isUpdateInstalled)).toBe(true)

  await press(page, visitor, 'later')
  await page.goto('/')
  await expect(page.getByRole('button', { name: /^New version v1.3.0 · Update/ })).toBeHidden()
})

test('Android offers an update by itself, and installs it once that is allowed', {
  tag: '@phone-only',
}, async ({ page, visitor }) => {
  await page.goto('/')
  await press(page, visitor, 'download-update')
  await press(page, visitor, 'download-update')
  await expect(page.getByRole('dialog', { name: visitor.text('new-client-version-available') })).toBeHidden()

  // It loads in the background, but can't be installed. The user looks why.
  await expect.poll(() => page.evaluate(() => window.lastFailedStep)).toBe('install')
  await visitor.showSidebar()
  await visitor.button('settings').click()
  await page.getByText(visitor.text('about'), { exact: true }).click()
  await expect(page.getByText('v1.2.0 (34)')).toBeVisible()
  await visitor.button('view-update').click()
  await press(page, visitor, 'install-update')
  await expect(visitor.button('allow-installation')).toBeVisible()
  await expect.poll(() => page.evaluate(() => window.isUpdateInstalled)).toBe(true)
  await press(page, visitor, 'later')
  await expect(page.getByText('v1.2.0 (34)')).toBeVisible()
})
