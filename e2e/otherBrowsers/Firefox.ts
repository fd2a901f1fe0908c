import { spawn } from 'node:child_process'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createInterface } from 'node:readline'
import { findProgram, OtherBrowser } from './OtherBrowser.ts'
import { Screen, stop } from './Screen.ts'

const program = findProgram('firefox-esr', 'firefox')

/** Drives an installed Firefox by WebDriver BiDi. */
export class Firefox extends OtherBrowser {
  static readonly isInstalled = program !== undefined && Screen.isInstalled
  readonly #socket: WebSocket
  readonly #answers = new Map<number, (answer: Answer) => void>()
  readonly #quit: () => Promise<void>
  #lastId = 0
  #tab = ''
  #window = ''

  private constructor(socket: WebSocket, quit: () => Promise<void>) {
    super()
    this.#socket = socket
    this.#quit = quit
    socket.onmessage = ({ data }) => {
      const answer: Answer = JSON.parse(data)
      this.#answers.get(answer.id)?.(answer)
    }
  }

  static async start(): Promise<Firefox> {
    const profile = await mkdtemp(join(tmpdir(), 'quenzo-firefox-'))
    const screen = await Screen.start()
    const flags = [
      '--no-remote',
      '--remote-debugging-port=0',
      // For the input method.
      '--remote-allow-system-access',
      `--profile=${profile}`,
    ]
    const browser = spawn(program ?? '', flags, { env: screen.env, stdio: ['ignore', 'ignore', 'pipe'] })
    const quit = async () => {
      await stop(browser)
      await screen.close()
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
      const windows = await firefox.#send('browsingContext.getTree', { 'moz:scope': 'chrome' })
      firefox.#window = windows.contexts[0].context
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

  async open(url: string) {
    await this.#send('browsingContext.navigate', { context: this.#tab, url, wait: 'complete' })
    // Otherwise the address bar has the focus, and the page hears of none.
    await this.#evaluate('gBrowser.selectedBrowser.focus()', this.#window)
  }

  read = (expression: string) => this.#evaluate(expression, this.#tab)

  /** Composes a word with an input method, which shows these texts one after the other. */
  compose = (...texts: string[]) =>
    this.#evaluate(`(${composeInWindow})(${JSON.stringify(texts)})`, this.#window)

  async #evaluate(expression: string, context: string): Promise<string> {
    const { result, exceptionDetails } = await this.#send('script.evaluate', {
      expression: `Promise.resolve(${expression}).then(String)`,
      target: { context },
      awaitPromise: true,
      userActivation: true,
    })
    if (exceptionDetails) throw new Error(exceptionDetails.text)
    return result.value
  }

  act = (actions: object[]) => this.#send('input.performActions', { context: this.#tab, actions })

  close = () => this.#quit()
}

/** Runs in the window around the page, where Firefox has an input method for tests. */
const composeInWindow = `async (texts) => {
  const { classes, interfaces } = Components
  const method = classes['@mozilla.org/text-input-processor;1'].createInstance(interfaces.nsITextInputProcessor)
  if (!method.beginInputTransactionForTests(window)) throw new Error('The input method is in use')
  for (const text of texts) {
    method.setPendingCompositionString(text)
    method.appendClauseToPendingComposition(text.length, method.ATTR_RAW_CLAUSE)
    method.setCaretInPendingComposition(text.length)
    method.flushPendingComposition()
    await new Promise((resolve) => setTimeout(resolve, 50))
  }
  method.commitComposition()
  // The page follows with a delay.
  await new Promise((resolve) => setTimeout(resolve, 100))
}`

interface Answer {
  id: number
  result?: unknown
  error?: string
  message?: string
}
