import { createHash } from 'node:crypto'
import { existsSync, globSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { build, loadEnv } from 'vite'

const sources = [
  'index.html',
  'vite.config.ts',
  'package-lock.json',
  'public/**',
  'src/**',
  'edge/**',
  'tools/bundleScript.ts',
  'tools/chunkCircles.ts',
  'tools/edgeWorker.ts',
  'tools/emoji/**',
  'tools/pageScripts.ts',
  'tools/sandboxBootstrap.ts',
  'tools/firstScreenChunks.ts',
  'tools/formerVersions.ts',
  'tools/laterChunks.ts',
  'tools/thirdPartyNotices.ts',
]
const stamp = 'dist/.built-from'

/** A hash of all files and settings that the build reads. */
function fingerprint(): string {
  const hash = createHash('sha1').update(JSON.stringify(loadEnv('production', process.cwd())))
  for (const file of globSync(sources).sort()) {
    const { size, mtimeMs } = statSync(file)
    hash.update(`${file} ${size} ${mtimeMs}\n`)
  }
  return hash.digest('hex')
}

/** Builds the client unless nothing has changed since the last build. */
export async function buildClient() {
  const now = fingerprint()
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === now) return
  console.log('Building the client …')
  await build({ logLevel: 'warn' })
  writeFileSync(stamp, now)
}
