import { once } from 'node:events'
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { createServer } from 'node:http'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setTimeout } from 'node:timers/promises'
import { afterAll } from 'vitest'
import { plainPasswords } from './accounts/plainPasswords.ts'
import { createService } from './createService.ts'
import { pageFiles } from './http/pageFiles.ts'
import { readSettings, type Settings } from './settings.ts'

/** Mailed links hold the service's address, so its port must be known before it starts. */
export async function freePort(): Promise<number> {
  const probe = createServer().listen(0)
  await once(probe, 'listening')
  const address = probe.address()
  probe.close()
  return typeof address === 'object' && address ? address.port : 0
}

/** A browser session: keeps cookies. */
export class Visitor {
  readonly origin: string
  readonly #cookies = new Map<string, string>()
  /** The header "accept-language". */
  languages = 'en'

  constructor(origin: string) {
    this.origin = origin
  }

  async fetch(path: string, { headers, ...init }: RequestInit = {}): Promise<Response> {
    const cookie = [...this.#cookies].map((pair) => pair.join('=')).join('; ')
    const response = await fetch(new URL(path, this.origin), {
      redirect: 'manual',
      ...init,
      headers: {
        'accept-language': this.languages,
        ...(cookie && { cookie }),
        ...Object.fromEntries(new Headers(headers)),
      },
    })
    for (const line of response.headers.getSetCookie()) {
      const [, name = '', value = ''] = /^([^=]+)=([^;]*)/.exec(line) ?? []
      if (/max-age=0/i.test(line)) this.#cookies.delete(name)
      else this.#cookies.set(name, value)
    }
    return response
  }

  post(path: string, body: unknown, headers: Record<string, string> = {}): Promise<Response> {
    const json = { 'content-type': 'application/json', ...headers }
    return this.fetch(path, { method: 'POST', headers: json, body: JSON.stringify(body) })
  }

  async signUp(email: string): Promise<this> {
    const response = await this.post('/api/auth/sign-up/email', {
      name: email,
      email,
      password: 'correct horse',
    })
    if (!response.ok) throw new Error(await response.text())
    return this
  }
}

/** The real service on a port and a data folder of its own, until the test file ends. */
export async function startService(changes: Partial<Settings> = {}) {
  const folder = mkdtempSync(join(tmpdir(), 'quenzo-service-'))
  const pages = join(folder, 'pages')
  mkdirSync(join(pages, 'assets'), { recursive: true })
  writeFileSync(join(pages, 'index.html'), 'the shell')
  writeFileSync(join(pages, 'assets', 'app.js'), 'the client')

  const port = await freePort()
  const origin = `http://localhost:${port}`
  const dataFolder = join(folder, 'data')
  const settings = {
    ...readSettings({}),
    port,
    dataFolder,
    publicOrigin: origin,
    signInsPerMinute: 0,
    ...changes,
  }

  async function start() {
    const server = await createService(settings, pageFiles(pages, origin), plainPasswords)
    await once(server.listen(port), 'listening')
    return server
  }
  let server = await start()

  async function stop() {
    const released = once(server, 'released')
    server.close()
    server.closeAllConnections()
    await released
  }
  afterAll(async () => {
    await stop()
    rmSync(folder, { recursive: true, force: true })
  })

  return {
    origin,
    dataFolder,
    visitor: () => new Visitor(origin),
    async restart(changed: Partial<Settings> = {}) {
      await stop()
      Object.assign(settings, changed)
      server = await start()
      // Time for the visitors to notice that their old connections are gone.
      await setTimeout(20)
    },
  }
}
