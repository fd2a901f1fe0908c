import { globSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { bundleScript } from '../../tools/bundleScript.ts'
import { type AppFile, packRelease } from './packRelease.ts'

const samples = join(import.meta.dirname, '..')

const readFiles = (folder: string, pattern: string): AppFile[] =>
  globSync(pattern, { cwd: folder })
    .sort()
    .map((path) => ({
      path: path.replaceAll('\\', '/'),
      content: new Uint8Array(readFileSync(join(folder, path))),
    }))

/** Builds the App in one of the folders beside this one into a release package. */
export async function buildSample(name: string) {
  const folder = join(samples, name)
  return packRelease({
    manifest: JSON.parse(readFileSync(join(folder, 'manifest.json'), 'utf8')),
    bundle: await bundleScript(join(folder, 'main.ts'), 'iife'),
    files: readFiles(folder, '{icons,images,locales,views}/*'),
    source: [...readFiles(folder, '**/*.*'), ...readFiles(samples, 'sdk/*.ts')],
  })
}
