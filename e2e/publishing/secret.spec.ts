import type { Route } from '@playwright/test'
import { openDatabase } from '../../service/database/openDatabase.ts'
import { createSecretShare } from '../../service/publishing/secrets/secretShares.ts'
import { expect, test } from '../fixtures.ts'

/** Returns the token of a secret that opens once. */
async function share(dataFolder: string): Promise<string> {
  const database = openDatabase(dataFolder)
  const payload = {
    title: 'The <b>safe</b>',
    username: 'ann',
    password: 'correct horse',
    notes: 'Left\nthen right',
  }
  const { token } = await createSecretShare(database, 'ann', { payload, expiresInSeconds: 60, maxViews: 1 })
  await database.destroy()
  return token
}

test('a secret is revealed once, and its token leaves the address', async ({ page, service }) => {
  const token = await share(service.dataFolder)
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
  await expect(page.getByText(/Most links open only once/)).toBeVisible()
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

test.describe('over a bad connection', () => {
  test.use({ expectedErrors: [/ERR_FAILED|502/] })
  test('a secret whose answer was lost is revealed by the next press', async ({ page, service }) => {
    await page.goto(`/share/secret#${await share(service.dataFolder)}`)
    const reveal = page.getByRole('button', { name: 'Reveal secret' })
    const answers: ((route: Route) => Promise<void>)[] = [
      (route) => route.abort(),
      // By a proxy, while the service restarts.
      (route) => route.fulfill({ status: 502 }),
    ]
    for (const answer of answers) {
      await page.route(
        '/api/secret-share/reveal',
        async (route) => {
          await route.fetch()
          await answer(route)
        },
        { times: 1 },
      )
      await reveal.click()
      await expect(page.getByRole('alert')).toHaveText(/could not be revealed/)
    }
    await reveal.click()
    await expect(page.getByText('correct horse')).toBeVisible()
  })
})
