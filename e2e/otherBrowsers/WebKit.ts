import { spawn } from 'node:child_process'
import { freePort } from '../fixtures.ts'
import { findProgram, OtherBrowser } from './OtherBrowser.ts'
import { Screen, stop } from './Screen.ts'

const driverProgram = findProgram('WebKitWebDriver')

/** Drives the browser with Safari's engine that comes with the package webkit2gtk-driver, by WebDriver. */
export class WebKit extends OtherBrowser {
  static readonly isInstalled = driverProgram !== undefined && Screen.isInstalled
  readonly #session: string
  readonly #quit: () => Promise<void>

  private constructor(session: string, quit: () => Promise<void>) {
    super()
    this.#session = session
    this.#quit = quit
  }

  static async start(): Promise<WebKit> {
    const port = await freePort()
    const screen = await Screen.start()
    const driver = spawn(driverProgram ?? '', [`--port=${port}`], { env: screen.env, stdio: 'ignore' })
    const quit = async () => {
      await stop(driver)
      await screen.close()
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
