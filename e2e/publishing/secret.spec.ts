import { openDatabase } from '../../service/database/openDatabase.ts'
import { createSecretShare } from '../../service/publishing/secrets/secretShares.ts'
import { expect, test } from '../fixtures.ts'

test('a secret is revealed once, and its token leaves the address', async ({ page, service }) => {
  const database = openDatabase(service.dataFolder)
  const payload = {
    title: 'The <b>safe</b>',
    username: 'ann',
    password: 'correct horse',
    notes: 'Left\nthen right',
  }
  const { token } = await createSecretShare(database, 'ann', { payload, expiresInSeconds: 60, maxViews: 1 })
  await database.destroy()

  await page.goto(`/share/secret#${token}`)
  const reveal = page.getByRole('button', { name: 'Reveal secret' })
  await expect(reveal).toBeEnabled()
  await expect(page).not.toHaveURL(/#/)
  await reveal.click()
  await expect(page.getByRole('heading', { name: 'The <b>safe</b>' })).toBeVisible()
  await expect(page.getByText('correct horse')).toBeVisible()
  await page.getByRole('button', { name: 'Hide' }).click()
  await expect(page.getByText('correct horse')).toBeHidden()
  await expect(reveal).toBeDisabled()
  await expect(page.getByText(/open the link once more/)).toBeVisible()
})

test.describe('a used link', () => {
  test.use({ expectedErrors: [/410/] })
  test('says that it is gone', async ({ page }) => {
    await page.goto('/share/secret#unknown')
    const reveal = page.getByRole('button', { name: 'Reveal secret' })
    await reveal.click()
    await expect(page.getByRole('alert')).toHaveText(/expired, was revoked/)
    // Another link in the same tab changes only the part after "#".
    await page.goto('/share/secret#another')
    await expect(reveal).toBeEnabled()
    await page.goto('/share/secret')
    await expect(page.getByRole('alert')).toHaveText(/does not contain a valid share token/)
  })
})
