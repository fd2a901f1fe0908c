import { readFileSync, watch } from 'node:fs'
import { join } from 'node:path'
import { isForeignFile } from '../../samples/build/buildApp.ts'
import type { DevAck } from '../../src/contracts/apps/development/devMessages.ts'
import { devAppId } from '../../src/contracts/apps/development/devSession.ts'
import { BuildFeed } from './BuildFeed.ts'
import { checkedBuild, describeDiagnostic, diagnosticOf, type Release } from './checkedBuild.ts'
import { openSession } from './openSession.ts'
import { SessionDirectory } from './SessionDirectory.ts'

/** Editors write a file in several steps. */
const settleMs = 100

const answers: Partial<Record<DevAck['reason'], string>> = {
  accepted: 'Quenzo shows it.',
  invalid: 'Quenzo has refused it.',
  'permission-review': 'It asks for more than before: Quenzo waits for your consent.',
  'activation-failed': 'It did not start. Quenzo says why.',
}

/** Offers an App to the developer hub, and builds it anew at each change, until the program ends. */
export async function developApp(folder: string, origins: readonly string[]) {
  const { appId } = JSON.parse(readFileSync(join(folder, 'manifest.json'), 'utf8'))
  // Quenzo drops the whole list of Apps if one of them has no valid id.
  if (!devAppId.safeParse(appId).success) {
    throw new Error('The appId in manifest.json must have the form org.example.notes.')
  }
  const { server, port, ...secrets } = await openSession(folder, origins)
  const session = { appId, ...secrets, transport: `ws://127.0.0.1:${port}/` }
  const feed = new BuildFeed(server, session, ({ reason }) => answers[reason] && console.log(answers[reason]))
  new SessionDirectory(session, origins)

  function publish(release: Release) {
    const hasOtherId = release.manifest.appId !== appId
    if (hasOtherId)
      return [diagnosticOf('OTHER_APP', 'The App has another id now. Start this program again.')]
    return feed.publish(release).map((fault) => diagnosticOf('TOO_LARGE', fault))
  }

  async function build() {
    feed.reportStart()
    const built = await checkedBuild(folder)
    const problems = 'release' in built ? publish(built.release) : built.diagnostics
    if (problems.length === 0) return console.log('Built.')
    feed.reportFailure(problems)
    for (const problem of problems) console.error(describeDiagnostic(problem))
  }

  /** One build at a time. Changes that come meanwhile need another one. */
  let building = Promise.resolve()
  let timer: NodeJS.Timeout | undefined
  const rebuild = () => {
    building = building.then(build).catch((error) => console.error(error.message))
  }
  const watcher = watch(folder, { recursive: true }, (_, path) => {
    if (path === null || isForeignFile(path)) return
    clearTimeout(timer)
    timer = setTimeout(rebuild, settleMs)
  })
  // Such as a folder that has gone before it could be read. All others are still watched.
  watcher.on('error', (error) => console.error(error.message))
  rebuild()
  console.log(`${appId} runs. Quenzo shows it under Apps > Developers. Ctrl+C ends it.`)
}
