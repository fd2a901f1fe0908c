import { existsSync, globSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { bundleScript } from '../../tools/bundleScript.ts'
import { inlineSources } from './inlineSources.ts'
import { type AppFile, packRelease } from './packRelease.ts'

const samples = join(import.meta.dirname, '..')

/** What was installed or built, and hidden files, which may hold secrets. */
export const isForeignFile = (path: string) =>
  path.split(/[\\/]/).some((name) => name.startsWith('.') || name === 'node_modules' || name === 'release')

const readFiles = (folder: string, pattern: string): AppFile[] =>
  globSync(pattern, { cwd: folder, exclude: isForeignFile })
    .filter((path) => !isForeignFile(path))
    .sort()
    .map((path) => ({
      path: path.replaceAll('\\', '/'),
      content: new Uint8Array(readFileSync(join(folder, path))),
    }))

async function buildView({ path, content }: AppFile, folder: string): Promise<AppFile> {
  if (!path.startsWith('views/')) return { path, content }
  const html = await inlineSources(new TextDecoder().decode(content), join(folder, 'views'))
  return { path, content: new TextEncoder().encode(html) }
}

/** Builds the App in a folder into a release package. The changes replace parts of its manifest. */
export async function buildApp(folder: string, changes: object = {}) {
  const program = join(folder, 'main.ts')
  const files = readFiles(folder, '{icons,images,locales,views}/*')
  return packRelease({
    manifest: { ...JSON.parse(readFileSync(join(folder, 'manifest.json'), 'utf8')), ...changes },
    bundle: await bundleScript(existsSync(program) ? program : join(samples, 'sdk/onlyViews.ts'), 'iife'),
    files: await Promise.all(files.map((file) => buildView(file, folder))),
    source: [...readFiles(folder, '**/*.*'), ...readFiles(samples, 'sdk/*')],
  })
}
