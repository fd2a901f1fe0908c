import { type ChildProcess, spawn } from 'node:child_process'
import { once } from 'node:events'
import { createInterface } from 'node:readline'
import { freePort } from '../fixtures.ts'
import { findProgram, OtherBrowser } from './OtherBrowser.ts'

const driverProgram = findProgram('WebKitWebDriver')
const screenProgram = findProgram('Xvfb')

/** Starts a screen for windows that nobody sees, and returns its number. */
async function startScreen(): Promise<[ChildProcess, string]> {
  const screen = spawn(screenProgram ?? '', ['-displayfd', '1'], { stdio: ['ignore', 'pipe', 'ignore'] })
  for await (const line of createInterface(screen.stdout)) return [screen, line]
  throw new Error('The screen did not start')
}

async function stop(program: ChildProcess) {
  const isClosed = once(program, 'exit')
  program.kill()
  await isClosed
}

/** Drives the browser with Safari's engine that comes with the package webkit2gtk-driver, by WebDriver. */
export class WebKit extends OtherBrowser {
  static readonly isInstalled = driverProgram !== undefined && screenProgram !== undefined
  readonly #session: string
  readonly #quit: () => Promise<void>

  private constructor(session: string, quit: () => Promise<void>) {
    super()
    this.#session = session
    this.#quit = quit
  }

  static async start(): Promise<WebKit> {
    const port = await freePort()
    const [screen, number] = await startScreen()
    const env = { ...process.env, DISPLAY: `:${number}`, GDK_BACKEND: 'x11' }
    const driver = spawn(driverProgram ?? '', [`--port=${port}`], { env, stdio: 'ignore' })
    const quit = async () => {
      await stop(driver)
      await stop(screen)
    }
    const sessions = `http://127.0.0.1:${port}/session`
    for (;;) {
      const session = await send(sessions, { capabilities: {} }).catch((error) => {
        // `fetch` fails so until the driver listens.
        if (!(error instanceof TypeError) || driver.exitCode !== null) throw error
      })
      if (session) return new WebKit(`${sessions}/${session.sessionId}`, quit)
    }
  }

  resize = (width: number, height: number) => send(`${this.#session}/window/rect`, { width, height })

  open = (url: string) => send(`${this.#session}/url`, { url })

  read = (expression: string): Promise<string> =>
    send(`${this.#session}/execute/async`, {
      script: `const [done] = arguments; Promise.resolve(${expression}).then((value) => done(String(value)))`,
      args: [],
    })

  act = (actions: object[]) => send(`${this.#session}/actions`, { actions })

  async close() {
    await fetch(this.#session, { method: 'DELETE' })
    await this.#quit()
  }
}

// biome-ignore lint/suspicious/noExplicitAny: each command returns another type
async function send(url: string, body: object): Promise<any> {
  const answer = await fetch(url, { method: 'POST', body: JSON.stringify(body) })
  const { value } = await answer.json()
  if (!answer.ok) throw new Error(`${url}: ${value.message}`)
  return value
}
