/*
 * Builds and checks the App in a folder, then writes the release as JSON, named by id and version.
 * A second run with the same version replaces the file.
 */
import { mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { checkedBuild, describeDiagnostic } from './checkedBuild.ts'

/** Writes the release package of an App. */
export async function packageApp(folder: string) {
  const built = await checkedBuild(folder)
  // Thrown before anything is written, with one line for each diagnostic.
  if ('diagnostics' in built) throw new Error(built.diagnostics.map(describeDiagnostic).join('\n'))
  const { appId, version } = built.release.manifest
  const file = join('release', `${appId}-${version}.json`)
  mkdirSync(join(folder, 'release'), { recursive: true })
  writeFileSync(join(folder, file), JSON.stringify(built.release))
  if (built.warning) console.warn(built.warning)
  console.log(
    `${file} is ready. The administrator of a Quenzo offers it to everybody there: npm run marketplace add FILE`,
  )
}
