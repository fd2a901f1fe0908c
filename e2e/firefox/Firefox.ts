import { spawn } from 'node:child_process'
import { accessSync } from 'node:fs'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { delimiter, join } from 'node:path'
import { createInterface } from 'node:readline'

const names = ['firefox-esr', 'firefox']

function isThere(path: string): boolean {
  try {
    accessSync(path)
    return true
  } catch {
    return false
  }
}

/** The browser on this machine, if there is one. */
export const firefoxPath = names
  .flatMap((name) => (process.env.PATH ?? '').split(delimiter).map((folder) => join(folder, name)))
  .find(isThere)

/** The code points of keys without a character, as WebDriver has them. */
const keys = { Control: '\uE009', Enter: '\uE007' }

/**
 * Drives an installed Firefox by WebDriver BiDi, with real keys. The journeys' own tool only drives a Firefox that it has
 * changed for itself.
 */
export class Firefox {
  readonly #socket: WebSocket
  readonly #answers = new Map<number, (answer: Answer) => void>()
  readonly #quit: () => Promise<void>
  #lastId = 0
  #tab = ''

  private constructor(socket: WebSocket, quit: () => Promise<void>) {
    this.#socket = socket
    this.#quit = quit
    socket.onmessage = ({ data }) => {
      const answer: Answer = JSON.parse(data)
      this.#answers.get(answer.id)?.(answer)
    }
  }

  static async start(program: string): Promise<Firefox> {
    const profile = await mkdtemp(join(tmpdir(), 'quenzo-firefox-'))
    const browser = spawn(program, [
      '--headless',
      '--no-remote',
      '--remote-debugging-port=0',
      `--profile=${profile}`,
    ])
    const quit = async () => {
      const isClosed = new Promise((resolve) => browser.once('close', resolve))
      browser.kill()
      await isClosed
      await rm(profile, { recursive: true, force: true })
    }
    for await (const line of createInterface(browser.stderr)) {
      const [address] = /ws:\/\/\S+/.exec(line) ?? []
      if (!address) continue
      browser.stderr.resume()
      const socket = new WebSocket(`${address}/session`)
      await new Promise((resolve) => socket.addEventListener('open', resolve, { once: true }))
      const firefox = new Firefox(socket, quit)
      await firefox.#send('session.new', { capabilities: {} })
      const { contexts } = await firefox.#send('browsingContext.getTree', {})
      firefox.#tab = contexts[0].context
      return firefox
    }
    throw new Error('Firefox did not start')
  }

  // biome-ignore lint/suspicious/noExplicitAny: each command returns another type
  async #send(method: string, params: object): Promise<any> {
    const id = ++this.#lastId
    const answer = await new Promise<Answer>((resolve) => {
      this.#answers.set(id, resolve)
      this.#socket.send(JSON.stringify({ id, method, params }))
    })
    if (answer.error) throw new Error(`${method}: ${answer.message}`)
    return answer.result
  }

  resize = (width: number, height: number) =>
    this.#send('browsingContext.setViewport', { context: this.#tab, viewport: { width, height } })

  open = (url: string) =>
    this.#send('browsingContext.navigate', { context: this.#tab, url, wait: 'complete' })

  /** The text that an expression yields in the page. */
  async read(expression: string): Promise<string> {
    const { result, exceptionDetails } = await this.#send('script.evaluate', {
      expression: `String(${expression})`,
      target: { context: this.#tab },
      awaitPromise: true,
      userActivation: true,
    })
    if (exceptionDetails) throw new Error(exceptionDetails.text)
    return result.value
  }

  /** Clicks the middle of the element that an expression yields. */
  async click(element: string) {
    const box = `${element}.getBoundingClientRect()`
    const place = await this.read(`(({ x, y, width, height }) => [x + width / 2, y + height / 2])(${box})`)
    const [x = 0, y = 0] = place.split(',').map((part) => Math.round(Number(part)))
    const actions = [
      { type: 'pointerMove', x, y },
      { type: 'pointerDown', button: 0 },
      { type: 'pointerUp', button: 0 },
    ]
    await this.#send('input.performActions', {
      context: this.#tab,
      actions: [{ type: 'pointer', id: 'mouse', actions }],
    })
  }

  /** Types a text, or presses keys together, such as "Control" and "Enter". */
  type = (text: string) => this.#press([...text].map((key) => [key]))
  press = (...names: (keyof typeof keys)[]) => this.#press([names.map((name) => keys[name])])

  async #press(strokes: string[][]) {
    const actions = strokes.flatMap((stroke) => [
      ...stroke.map((value) => ({ type: 'keyDown', value })),
      ...stroke.toReversed().map((value) => ({ type: 'keyUp', value })),
      // The page follows the selection with a delay.
      { type: 'pause', duration: 20 },
    ])
    await this.#send('input.performActions', {
      context: this.#tab,
      actions: [{ type: 'key', id: 'keyboard', actions }],
    })
  }

  close = () => this.#quit()
}

interface Answer {
  id: number
  result?: unknown
  error?: string
  message?: string
}
