import { mkdirSync, readdirSync, renameSync, rmSync, statSync } from 'node:fs'
import { join, resolve } from 'node:path'
import type { Plugin } from 'vite'
import { formerAddress } from '../edge/formerAddress.ts'

/**
 * Keeps the files of former versions, up to some megabytes: pages that were open before an update load parts of themselves
 * later, and would stay without them. Of a folder outside the project, which may hold anything, it removes nothing.
 */
export function formerVersions(megabytes: number): Plugin {
  let folder = ''
  let assets = ''
  let former = ''
  let isOwn = false
  return {
    name: 'quenzo-former-versions',
    apply: 'build',
    config: () => ({ build: { emptyOutDir: false } }),
    configResolved({ root, build }) {
      folder = resolve(root, build.outDir)
      assets = join(folder, '/assets/')
      former = join(folder, formerAddress('/assets/'))
      isOwn = folder.startsWith(join(root, '/'))
    },
    buildStart() {
      if (!isOwn) return
      mkdirSync(former, { recursive: true })
      for (const name of readdirSync(folder)) {
        const path = join(folder, name, '/')
        if (path !== assets && path !== former) rmSync(join(folder, name), { recursive: true })
      }
    },
    writeBundle(_, bundle) {
      if (!isOwn) return
      for (const name of readdirSync(assets)) {
        if (!(`assets/${name}` in bundle)) renameSync(join(assets, name), join(former, name))
      }
      const files = readdirSync(former).map((name) => {
        const path = join(former, name)
        const { mtimeMs, size } = statSync(path)
        return { path, builtAt: mtimeMs, size }
      })
      let space = megabytes * 1024 ** 2
      for (const { path, size } of files.sort((one, other) => other.builtAt - one.builtAt)) {
        space -= size
        if (space < 0) rmSync(path)
      }
    },
  }
}
