import type { BrowserContext, Page } from '@playwright/test'
import type { DesktopShell } from '../../src/platform/desktopShell.ts'

type Request = 'open' | 'control' | 'state'
type Report = 'state' | 'closed'

declare global {
  interface Window {
    askShell: (request: Request, value: unknown) => Promise<never>
  }
}

/** The desktop application's half of App windows. Its windows are further tabs of the browser. */
export class StandInShell {
  readonly main: Page
  readonly #keys = new Map<Page, string>()
  /** Opens no windows. */
  refuses = false

  constructor(main: Page) {
    this.main = main
  }

  async start(context: BrowserContext, apiOrigin: string) {
    await context.exposeBinding('askShell', ({ page }, request: Request, value) =>
      this.#answer(page, request, value),
    )
    await context.addInitScript((origin) => {
      // Apps have no storage, and no shell.
      if (window.origin === 'null') return
      localStorage.setItem('quenzoEndpoint', origin)
      const hear = (report: Report, listener: (detail: never) => void) => {
        const listen = (event: Event) => event instanceof CustomEvent && listener(event.detail as never)
        window.addEventListener(`shell-${report}`, listen)
        return () => window.removeEventListener(`shell-${report}`, listen)
      }
      window.quenzoDesktop = {
        platform: 'linux',
        signIn: async () => ({ ok: true }),
        openExtensionWindow: (opened) => window.askShell('open', opened),
        controlExtensionWindow: (action) => window.askShell('control', action),
        setExtensionWindowState: (state) => void window.askShell('state', state),
        onExtensionWindowState: (listener) => hear('state', listener),
        onExtensionWindowClosed: (listener) => hear('closed', listener),
      } satisfies DesktopShell
    }, apiOrigin)
  }

  async #answer(page: Page, request: Request, value: unknown) {
    const key = this.#keys.get(page)
    if (request === 'open') return this.#open(value as { key: string; width: number; height: number })
    if (request === 'state') return this.#report('state', { key, state: value })
    if (value !== 'close') return { maximized: false }
    // Once a tab with a size of its own has closed, frames in Chromium's other tabs hear no clicks.
    const size = this.main.viewportSize()
    if (size) await page.setViewportSize(size)
    await page.close()
    await this.#report('closed', key)
  }

  async #open({ key, ...size }: { key: string; width: number; height: number }) {
    if (this.refuses) throw new Error('No windows')
    const window = await this.main.context().newPage()
    this.#keys.set(window, key)
    await window.setViewportSize(size)
    await window.goto(`/desktop-app-window?${new URLSearchParams({ key })}`)
  }

  #report = (report: Report, detail: unknown) =>
    this.main.evaluate(
      ([name, detail]) => void window.dispatchEvent(new CustomEvent(`shell-${name}`, { detail })),
      [report, detail] as const,
    )
}
