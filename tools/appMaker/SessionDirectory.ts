import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import { json } from 'node:stream/consumers'
import {
  DEV_SERVER_PORT,
  type DevAppSession,
  devSessionList,
} from '../../src/contracts/apps/development/devSession.ts'
import { isPermittedOrigin } from './isPermittedOrigin.ts'

const address = `http://127.0.0.1:${DEV_SERVER_PORT}/v1/apps`

/** Milliseconds. */
const reportEvery = 500
const forgetAfter = 1500

/** Names the origins that may see the App of a report. */
const originsHeader = 'quenzo-origins'

interface Listed {
  session: DevAppSession
  origins: readonly string[]
}

/**
 * Lists the Apps that run on this machine, for the developer hub. The first one that starts holds the port, and the others
 * report to it. When it ends, one of them takes its place.
 */
export class SessionDirectory {
  readonly #own: Listed
  readonly #others = new Map<string, Listed & { until: number }>()
  readonly #server = createServer((request, response) => {
    this.#answer(request, response).catch(() => response.writeHead(400).end())
  })
  #hasWarned = false

  constructor(session: DevAppSession, origins: readonly string[]) {
    this.#own = { session, origins }
    this.#server.on('error', () => this.#report())
    this.#server.listen(DEV_SERVER_PORT, '127.0.0.1')
  }

  /** Tells the process that holds the port of this App, and takes the port once none does. */
  async #report() {
    const { session, origins } = this.#own
    const body = JSON.stringify({ version: 1, apps: [session] })
    const headers = { [originsHeader]: origins.join(' ') }
    // Without any answer, the process that held the port has just ended.
    const isListed = await fetch(address, { method: 'POST', headers, body }).then(
      ({ status }) => status === 204,
      () => true,
    )
    if (!isListed && !this.#hasWarned) {
      this.#hasWarned = true
      console.error(`Another program uses port ${DEV_SERVER_PORT}, so Quenzo does not find this App.`)
    }
    setTimeout(() => this.#server.listen(DEV_SERVER_PORT, '127.0.0.1'), reportEvery)
  }

  async #answer(request: IncomingMessage, response: ServerResponse) {
    const { method, url, headers } = request
    if (url !== '/v1/apps') return response.writeHead(404).end()
    // Browsers name the origin with each call of a page that writes, so only programs come without one.
    if (method === 'POST' && !headers.origin) {
      const origins = String(headers[originsHeader] ?? '').split(' ')
      for (const session of devSessionList.parse(await json(request)).apps) {
        this.#others.set(session.sessionId, { session, origins, until: Date.now() + forgetAfter })
      }
      return response.writeHead(204).end()
    }
    const others = [...this.#others.values()].filter(({ until }) => until > Date.now())
    // A page of a foreign name that leads to this machine names no origin either, and gets nothing.
    const apps = [this.#own, ...others]
      .filter(({ origins }) => isPermittedOrigin(headers.origin, origins))
      .map(({ session }) => session)
      .slice(0, 64)
    if (apps.length === 0) return response.writeHead(403).end()
    response.writeHead(200, {
      'access-control-allow-origin': headers.origin,
      'cache-control': 'no-store',
      'content-type': 'application/json',
    })
    return response.end(JSON.stringify({ version: 1, apps }))
  }
}
