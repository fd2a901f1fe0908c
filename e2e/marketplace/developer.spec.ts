import { execFileSync, spawn } from 'node:child_process'
import { globSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { test as base, expect } from '../accounts/journey.ts'

/** Writes an App in a folder, as people do: with an editor and a terminal. */
class AppMaker {
  readonly #home = mkdtempSync(join(tmpdir(), 'quenzo-maker-'))
  readonly folder = join(this.#home, `beans-${Date.now()}`)
  #dev: number | undefined

  run(
    command: string,
    { cwd = this.folder, ...options }: { cwd?: string; input?: string; env?: object } = {},
  ) {
    const env = { ...process.env, INIT_CWD: undefined, ...options.env }
    return execFileSync('bash', ['-c', command], { cwd, input: options.input, env, encoding: 'utf8' })
  }

  change(file: string, edit: (text: string) => string) {
    const path = join(this.folder, file)
    writeFileSync(path, edit(readFileSync(path, 'utf8')))
  }

  changeManifest = (changes: object) =>
    this.change('manifest.json', (text) => JSON.stringify({ ...JSON.parse(text), ...changes }))

  startDev() {
    // With a process group of its own: npm passes no signals on.
    this.#dev = spawn('npm', ['run', 'dev'], { cwd: this.folder, detached: true, stdio: 'ignore' }).pid
  }

  stopDev() {
    if (this.#dev) process.kill(-this.#dev)
    this.#dev = undefined
  }

  leave() {
    this.stopDev()
    rmSync(this.#home, { recursive: true, force: true })
  }
}

const test = base.extend<{ maker: AppMaker }>({
  // biome-ignore lint/correctness/noEmptyPattern: the runner derives a fixture's dependencies from this pattern
  maker: async ({}, use) => {
    const maker = new AppMaker()
    await use(maker)
    maker.leave()
  },
})

// The browser logs each look for a server that doesn't run, and a notice for each sandbox.
test.use({ expectedErrors: [/ERR_CONNECTION|127\.0\.0\.1|frame-ancestors/] })

test('a new App is changed, asks for more, is packed and offered to everybody', async ({
  page,
  visitor,
  account,
  service,
  maker,
}) => {
  test.slow()
  maker.run(`npm run app new ${maker.folder}`, { cwd: process.cwd() })
  maker.run('npm install --offline --no-audit --no-fund')
  const { appId } = JSON.parse(readFileSync(join(maker.folder, 'manifest.json'), 'utf8'))
  await visitor.register(account)
  const status = (name: string) =>
    page.getByRole('status').filter({ hasText: visitor.text(`extension-dev-status-${name}`) })

  // The page is open before the App runs.
  await page.goto('/apps')
  await page.getByRole('link', { name: visitor.text('developer-entry') }).click()
  await expect(page.getByRole('heading', { name: visitor.text('developer-docs-title') })).toBeVisible()
  maker.startDev()
  await page.getByRole('link', { name: appId }).click()
  await expect(status('ready')).toBeVisible()
  await page.getByRole('textbox').fill('Sow the beans')
  await page.getByRole('button', { name: 'Add', exact: true }).click()
  await expect(page.getByRole('heading', { name: 'Sow the beans' })).toBeVisible()

  // A mistake leaves the build before as it is. The next change shows, with the data from before.
  maker.change('habit.ts', (text) => `const = 1\n${text}`)
  await expect(page.getByText('habit.ts:1 ')).toBeVisible()
  await expect(page.getByRole('heading', { name: 'Sow the beans' })).toBeVisible()
  maker.change('habit.ts', (text) => text.replace('const = 1\n', ''))
  maker.change('locales/en.json', (text) => text.replace('"New habit"', '"New bean"'))
  await expect(page.getByLabel('New bean')).toBeVisible()
  await expect(page.getByRole('heading', { name: 'Sow the beans' })).toBeVisible()

  // It asks for more, and waits.
  const permissions = { required: ['data:own:read', 'data:own:write', 'network:http'] }
  maker.changeManifest({ permissions, network: { domains: ['beans.example'] } })
  await expect(page.getByText(/: beans\.example$/)).toBeVisible()
  await visitor.button('extension-dev-confirm').click()
  await expect(status('ready')).toBeVisible()
  await expect(page.getByRole('definition').filter({ hasText: 'beans.example' })).toBeVisible()

  // The page outlives the program, and finds it again.
  maker.stopDev()
  await expect(page.getByRole('definition')).toHaveCount(0)
  maker.startDev()
  await expect(status('ready')).toBeVisible()

  // Packed and offered.
  maker.run('npm run package')
  const [file = ''] = globSync('release/*.json', { cwd: maker.folder })
  const review = maker.run(`npm run marketplace add ${join(maker.folder, file)}`, {
    cwd: process.cwd(),
    input: 'y\n',
    env: { QUENZO_DATA: service.dataFolder },
  })
  expect(review).toContain(`The marketplace offers ${appId} 1.0.0.`)
  await page.goto(`/apps/${appId}`)
  await expect(page.getByRole('heading', { level: 1, name: /^Beans/ })).toBeVisible()
})
