import { expect, test } from '../accounts/journey.ts'
import { callElsewhere } from '../notes/writing.ts'

declare global {
  interface Window {
    /** What the companion's window asked of the desktop application. */
    asked: [request: string, value: unknown][]
    refreshWindow?: () => void
  }
}

test('on the desktop the companion has a window of its own, which leads back to Quenzo', async ({
  page,
  visitor,
  account,
  service,
}) => {
  await visitor.register(account)
  await callElsewhere(page, 'companion.adopt', { speciesId: 'yingni' })
  await page.addInitScript((apiOrigin) => {
    localStorage.setItem('quenzoEndpoint', apiOrigin)
    window.asked = []
    window.quenzoDesktop = {
      platform: 'linux',
      signIn: async () => ({ ok: true }),
      setCompanionVisible: (isVisible) => void window.asked.push(['visible', isVisible]),
      focusMainWindow: (place) => void window.asked.push(['focus', place]),
      onCompanionRefresh(refresh) {
        window.refreshWindow = refresh
        return () => {}
      },
    }
  }, service.origin)
  const lastAsked = () => page.evaluate(() => window.asked.at(-1))

  await page.goto('/desktop-companion')
  const companion = page.getByRole('button', { name: 'Duskdrop' })
  await expect(companion).toHaveAttribute('title', 'Open Quenzo')
  expect(await lastAsked()).toEqual(['visible', true])
  await companion.click()
  expect(await lastAsked()).toEqual(['focus', 'main'])

  await page.evaluate(() => {
    localStorage.setItem('quenzo:desktop-companion-click-action', 'chat')
    window.dispatchEvent(new Event('desktop-companion-click-action'))
  })
  await expect(companion).toHaveAttribute('title', 'Open AI chat')
  await companion.click()
  expect(await lastAsked()).toEqual(['focus', 'chat'])

  await callElsewhere(page, 'companion.updatePreferences', { showFloating: false })
  await page.evaluate(() => window.refreshWindow?.())
  await expect(companion).toBeHidden()
  await expect.poll(lastAsked).toEqual(['visible', false])
})
