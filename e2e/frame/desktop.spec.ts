import { expect, test } from '../accounts/journey.ts'
import { nameOf } from '../accounts/Visitor.ts'

declare global {
  interface Window {
    /** Fires the shell's `onNavigate`. */
    choosePage?: (path: string) => void
  }
}

test.beforeEach(async ({ page, visitor, account, service }) => {
  await visitor.register(account)
  await page.addInitScript((apiOrigin) => {
    localStorage.setItem('quenzoEndpoint', apiOrigin)
    window.quenzoDesktop = {
      platform: 'darwin',
      signIn: async () => ({ ok: true }),
      onNavigate(navigate) {
        window.choosePage = navigate
        return () => {}
      },
    }
  }, service.origin)
})

test('the menus of the desktop application lead to pages', async ({ page, visitor, account }) => {
  await page.goto('/')
  await expect(visitor.userMenu(nameOf(account))).toBeVisible()
  await page.evaluate(() => window.choosePage?.('/trash'))
  await expect(page.getByRole('banner').getByRole('heading')).toHaveText(visitor.text('trash'))
})

test('its small windows do not begin with the whole application', async ({ page }) => {
  await page.goto('/desktop-app-window?key=1', { waitUntil: 'networkidle' })
  await expect(page.getByRole('banner')).toBeHidden()
  expect(new URL(page.url()).pathname).toBe('/desktop-app-window')
})
