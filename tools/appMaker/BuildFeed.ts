import { createHash, randomUUID } from 'node:crypto'
import type { WebSocket, WebSocketServer } from 'ws'
import { Faults } from '../../service/apps/releases/Faults.ts'
import {
  DEV_MESSAGE_LIMIT,
  type DevAck,
  type DevDiagnostic,
  type DevStatus,
  devAckSchema,
  devHelloSchema,
  parseDevMessage,
} from '../../src/contracts/apps/development/devMessages.ts'
import { DEV_PROTOCOL, type DevAppSession } from '../../src/contracts/apps/development/devSession.ts'
import type { Release } from './checkedBuild.ts'

const decode = (base64: string) => Buffer.from(base64, 'base64').toString('utf8')

/** Messages are text, so pictures stay at home. */
const isText = ({ mimeType }: { mimeType: string }) => /json|svg|html/.test(mimeType)

function describeBuild({ manifest, artifacts: [artifact] }: Release) {
  if (!artifact) throw new Error('This App has no program for the web.')
  const { resourceIndex, localeIndex, resourceFiles, bytesBase64, target } = artifact
  const resources = resourceIndex.resources.filter(isText)
  const bundle = decode(bytesBase64)
  return {
    appId: manifest.appId,
    target,
    change: 'runtime',
    digest: `sha256:${createHash('sha256').update(bundle).digest('hex')}`,
    builtAt: new Date().toISOString(),
    manifest,
    bundle,
    resourceIndex: { ...resourceIndex, resources },
    localeIndex,
    resourceFiles: Object.fromEntries(resources.map(({ path }) => [path, decode(resourceFiles[path] ?? '')])),
  }
}

/** Sends an App's builds to the pages that are paired with it. */
export class BuildFeed {
  readonly #session: DevAppSession
  readonly #onAck: (ack: DevAck) => void
  readonly #pages = new Set<WebSocket>()
  #sequence = 0
  /** The last build that worked, for pages that come later. */
  #snapshot: string | undefined
  #failure: string | undefined

  constructor(server: WebSocketServer, session: DevAppSession, onAck: (ack: DevAck) => void) {
    this.#session = session
    this.#onAck = onAck
    server.on('connection', (page) => {
      page.on('error', () => page.close())
      page.once('message', (message) => this.#greet(page, String(message)))
    })
  }

  reportStart() {
    this.#tell(this.#status('build-started'))
  }

  reportFailure(diagnostics: DevDiagnostic[]) {
    this.#failure = this.#status('build-failed', diagnostics)
    this.#tell(this.#failure)
  }

  /** Returns what is wrong with a build that pages would drop without a word, as one with a large file. */
  publish(release: Release): string[] {
    const { sessionId } = this.#session
    const sequence = this.#sequence + 1
    const head = { protocol: DEV_PROTOCOL, kind: 'snapshot', sessionId, sequence, snapshotId: randomUUID() }
    const snapshot = JSON.stringify({ ...head, ...describeBuild(release) })
    if (Buffer.byteLength(snapshot) > DEV_MESSAGE_LIMIT) return ['The App is larger than 3 MB.']
    const faults = new Faults()
    faults.read(() => parseDevMessage(snapshot))
    if (faults.found.length > 0) return faults.found
    this.#sequence = sequence
    this.#snapshot = snapshot
    this.#failure = undefined
    this.#tell(this.#status('build-succeeded'))
    this.#tell(snapshot)
    return []
  }

  #status(status: DevStatus['status'], diagnostics: DevDiagnostic[] = []): string {
    const { sessionId } = this.#session
    const head = { protocol: DEV_PROTOCOL, kind: 'status', sessionId, sequence: this.#sequence }
    return JSON.stringify({ ...head, status, diagnostics })
  }

  #tell(message: string) {
    for (const page of this.#pages) page.send(message)
  }

  #greet(page: WebSocket, message: string) {
    const hello = readMessage(devHelloSchema, message)
    const { appId, pairingToken } = this.#session
    if (hello?.appId !== appId || hello.pairingToken !== pairingToken) return page.close(1008)
    this.#pages.add(page)
    page.on('close', () => this.#pages.delete(page))
    page.on('message', (answer) => {
      const ack = readMessage(devAckSchema, String(answer))
      if (!ack) return
      this.#onAck(ack)
      // Sent earlier, it would be overlooked: the page says last that the build before works.
      if (this.#failure) page.send(this.#failure)
    })
    page.send(this.#status('paired'))
    if (this.#snapshot) page.send(this.#snapshot)
    else if (this.#failure) page.send(this.#failure)
  }
}

function readMessage<Message>(
  schema: { safeParse: (value: unknown) => { data?: Message } },
  message: string,
): Message | undefined {
  try {
    return schema.safeParse(JSON.parse(message)).data
  } catch {
    return undefined
  }
}
