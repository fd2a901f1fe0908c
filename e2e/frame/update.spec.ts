import { execFile } from 'node:child_process'
import { cpSync, rmSync } from 'node:fs'
import { promisify } from 'node:util'
import worker from '../../edge/worker.ts'
import { pageAssets } from '../../service/http/pageAssets.ts'
import { expect, test } from '../accounts/journey.ts'

test('after an update, a page that was open before has all of its parts', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  await page.goto('/', { waitUntil: 'networkidle' })

  const folder = test.info().outputPath('next')
  cpSync('dist/assets', `${folder}/assets`, { recursive: true, preserveTimestamps: true })
  // The address gets into most files, and changes their names.
  const env = { ...process.env, VITE_EMOJI_PICTURES: 'https://emoji.example' }
  const options = ['build', '--logLevel', 'error', '--outDir', folder]
  await promisify(execFile)(process.execPath, ['node_modules/vite/bin/vite.js', ...options], { env })
  const statuses = new Set<number>()
  await page.route('**/assets/**', async (route) => {
    const answer = await worker.fetch(new Request(route.request().url()), { ASSETS: pageAssets(folder) })
    statuses.add(answer.status)
    const body = Buffer.from(await answer.arrayBuffer())
    await route.fulfill({ status: answer.status, headers: Object.fromEntries(answer.headers), body })
  })

  await visitor.openUserMenu()
  await page.getByRole('menuitem', { name: visitor.text('settings') }).click()
  const tabs = page.getByRole('navigation', { name: visitor.text('settings') }).getByRole('button')
  await expect(tabs.first()).toBeVisible()
  for (const tab of await tabs.all()) {
    await tab.click()
    await expect(page.locator('.settings-column')).toHaveText(/\w/)
  }
  expect([...statuses]).toEqual([200])
  rmSync(folder, { recursive: true })
})
