import { readFileSync } from 'node:fs'
import type { Locator, Page, Request } from '@playwright/test'

export interface Account {
  email: string
  password: string
}

/** Finds things on the page as a person does: by role, and by name in the page's language. */
export class Visitor {
  readonly page: Page
  readonly texts: Record<string, string>

  constructor(page: Page, language: string) {
    this.page = page
    this.texts = JSON.parse(readFileSync(`public/locales/${language}/translation.json`, 'utf8'))
  }

  text(key: string, values: Record<string, string> = {}): string {
    const text = this.texts[key]
    if (text === undefined) throw new Error(`No text "${key}"`)
    return text.replace(/\{\{(\w+)\}\}/g, (_, name) => values[name] ?? '')
  }

  button(key: string): Locator {
    return this.page.getByRole('button', { name: this.text(key), exact: true })
  }

  field(key: string): Locator {
    return this.page.getByLabel(this.text(key), { exact: true })
  }

  /** The user menu's button. On phones it is in the drawer. */
  userMenu(name: string): Locator {
    const label = `${this.text('basic-information')}: ${name}`
    return this.page.getByRole('button', { name: label, exact: true, includeHidden: true })
  }

  message(key: string): Locator {
    return this.page.locator('.overlay-toast').getByText(this.text(key))
  }

  async signUp({ email, password }: Account) {
    await this.page.goto('/')
    await this.button('sign-up').click()
    await this.field('email').fill(email)
    await this.field('password').fill(password)
    await this.field('confirm-password').fill(password)
    await this.button('sign-up').click()
  }

  async signIn(name: string, password: string) {
    await this.field('username-or-email').fill(name)
    await this.field('password').fill(password)
    await this.button('sign-in').click()
  }

  get isOnPhone(): boolean {
    return (this.page.viewportSize()?.width ?? 0) < 768
  }

  /** Opens the drawer on phones. */
  async showSidebar() {
    if (this.isOnPhone) await this.button('show-sidebar').tap()
  }

  async openUserMenu() {
    await this.showSidebar()
    await this.page.getByRole('button', { name: this.text('basic-information') }).click()
  }

  async signOut() {
    await this.openUserMenu()
    await this.page.getByText(this.text('logout'), { exact: true }).click()
  }

  /**
   * Resolves when files with these names have loaded, which come after the notes, and all that they import. Until then a
   * gesture does nothing, and without a connection it never comes. Call it before the page opens.
   */
  async whenLoaded(...names: string[]) {
    const missing = new Set(names.map((name) => new RegExp(`/${name}-[^/]+\\.js$`)))
    const open = new Set<Request>()
    await new Promise<void>((resolve) => {
      const end = (request: Request) => {
        open.delete(request)
        for (const file of missing) if (file.test(request.url())) missing.delete(file)
        if (missing.size === 0 && open.size === 0) resolve()
      }
      this.page.on('request', (request) => open.add(request))
      this.page.on('requestfinished', end)
      this.page.on('requestfailed', end)
    })
    // By then it has run, too.
    await this.page.evaluate(() => new Promise((resolve) => requestIdleCallback(resolve)))
  }

  /** Like `whenLoaded`, for all that signing out needs. */
  readyToSignOut() {
    return this.whenLoaded(this.isOnPhone ? 'UserSheet' : 'UserDropdown', 'signIn', 'StandaloneToasts')
  }

  /** Calls the service directly, for set-up that is not the subject of the journey. */
  async ask(path: string, data: object) {
    const response = await this.page.request.post(`/api/auth/${path}`, { data })
    if (!response.ok()) throw new Error(`${path}: ${response.status()} ${await response.text()}`)
    return response.json()
  }

  /** Creates the account through the service and signs in. The tour and the notice for newcomers are over. */
  async register(account: Account) {
    await this.ask('sign-up/email', { ...account, name: nameOf(account) })
    await this.endTour()
    const dismissed = { key: 'importPromptDismissedAt', value: new Date().toISOString() }
    await this.page.request.post('/trpc/config.set?batch=1', { data: { 0: { json: dismissed } } })
  }

  /** Leaves the tour as a newcomer can. */
  async leaveTour() {
    const tour = this.page.locator('[data-onboarding-step]')
    await tour.waitFor()
    await this.page.keyboard.press('Escape')
    await tour.waitFor({ state: 'hidden' })
  }

  /** Otherwise the tour would cover the page of a new account. */
  async endTour() {
    await this.page.request.post('/trpc/onboarding.complete?batch=1', { data: {} })
  }

  /**
   * Opens the page and waits for the last requests of its start. One that came after the end of the session would be
   * refused, and open the sign-in screen, and code that came after the end of the connection would be missing.
   */
  async openToTheEnd() {
    const hasCode = this.whenLoaded('QuenzoRightClickMenu')
    const last = [/syncUpdates/, /blog\.settings/, /toolbar/].map((path) => this.page.waitForResponse(path))
    await this.page.goto('/')
    await Promise.all([hasCode, ...last])
  }

  /** Opens the page without a session. */
  async arrive() {
    await this.page.context().clearCookies()
    await this.page.goto('/')
  }
}

/** New accounts are named after their address. */
export const nameOf = ({ email }: Account) => email.split('@')[0] ?? ''
