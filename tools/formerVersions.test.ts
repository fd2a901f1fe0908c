import { mkdirSync, mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build } from 'vite'
import { expect, onTestFinished, test } from 'vitest'
import { formerVersions } from './formerVersions.ts'

test('a build keeps the files of former versions, the newest ones up to a size', async () => {
  const root = mkdtempSync(join(tmpdir(), 'quenzo-build-'))
  onTestFinished(() => rmSync(root, { recursive: true }))
  const buildVersion = async (letter: string) => {
    // Two of these fit, and not three.
    writeFileSync(join(root, 'main.js'), `document.title = '${letter.repeat(400_000)}'`)
    writeFileSync(join(root, 'index.html'), '<script type="module" src="/main.js"></script>')
    const plugins = [formerVersions(1)]
    await build({ root, configFile: false, logLevel: 'error', plugins })
    return readdirSync(join(root, 'dist/assets'))
  }
  const versions: string[][] = []
  for (const letter of 'abcd') versions.push(await buildVersion(letter))
  writeFileSync(join(root, 'dist/removed.txt'), '')
  versions.push(await buildVersion('e'))
  expect(versions.map((files) => files.length)).toEqual([1, 1, 1, 1, 1])
  expect(readdirSync(join(root, 'dist/former')).sort()).toEqual(versions.slice(2, 4).flat().sort())
  expect(readdirSync(join(root, 'dist')).sort()).toEqual(['assets', 'former', 'index.html'])
})

test('a build into a folder outside the project leaves what is there', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'quenzo-build-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const root = join(folder, 'project')
  const outDir = join(folder, 'site')
  mkdirSync(root)
  writeFileSync(join(root, 'index.html'), '<p>The client</p>')
  mkdirSync(join(outDir, 'assets'), { recursive: true })
  for (const name of ['garden.jpg', 'assets/logo.svg']) writeFileSync(join(outDir, name), '')
  await build({ root, configFile: false, logLevel: 'error', plugins: [formerVersions(1)], build: { outDir } })
  const left = readdirSync(outDir, { recursive: true })
  expect(left.sort()).toEqual(['assets', 'assets/logo.svg', 'garden.jpg', 'index.html'])
})
