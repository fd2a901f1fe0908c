import { expect } from '../accounts/journey.ts'
import { sandboxNotice, test } from './appOwner.ts'

test.use({ expectedErrors: [sandboxNotice] })

test('a tool of an App opens the App to create something there', async ({ page, visitor, account, apps }) => {
  await visitor.register(account)
  const html = `<html><body><script>
    document.body.textContent = 'Opened for ' + document.documentElement.dataset.quenzoLaunchIntent
  </script></body></html>`
  await apps.installHostileView('tool', html, ['sidebar', 'ai/tool'])
  await page.goto('/ai')
  await visitor.button('ai-tools').click()
  await page.getByRole('menuitem', { name: `Beans ${visitor.text('from-app')}` }).click()
  await expect(page.locator('iframe').contentFrame().getByText('Opened for ai-create')).toBeVisible()
})
