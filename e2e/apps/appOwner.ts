import { buildSample } from '../../samples/build/buildSample.ts'
import { testPackage, testViewPackage } from '../../samples/testApp.ts'
import { changeInstallation, installApp, setAppEnabled } from '../../service/apps/installations.ts'
import { withdrawApp } from '../../service/apps/marketplace/listRelease.ts'
import { publishRelease } from '../../service/apps/releases/publishRelease.ts'
import { uninstallApp } from '../../service/apps/removeApp.ts'
import { type Database, openDatabase } from '../../service/database/openDatabase.ts'
import { installSample } from '../../tools/installSample.ts'
import { listSamples } from '../../tools/listSamples.ts'
import { test as base } from '../accounts/journey.ts'
import type { Account } from '../accounts/Visitor.ts'

/** The journeys of a worker share one service, which takes each version once. */
let updates = 0

/** Gives and takes Apps, in place of a shop. */
class AppOwner {
  readonly #database: Database
  readonly #email: string

  constructor(dataFolder: string, { email }: Account) {
    this.#database = openDatabase(dataFolder)
    this.#email = email
  }

  async #id(): Promise<string> {
    const { id } = await this.#database
      .selectFrom('user')
      .select('id')
      .where('email', '=', this.#email)
      .executeTakeFirstOrThrow()
    return id
  }

  /** Puts our own Apps into the marketplace, as the start of the service does. */
  listSamples = () => listSamples(this.#database)

  async installSample(name: string) {
    return installSample(this.#database, await this.#id(), name)
  }

  /** Installs a stranger's App, and returns the address of its page. */
  async installHostile(name: string, bundle: string, changes: object = {}): Promise<string> {
    const appId = `org.example.${name}`
    return this.#install(appId, testPackage({ ...changes, appId }, bundle))
  }

  /** The same for an App with a page of its own. */
  async installHostileView(name: string, html: string, surfaces?: string[]): Promise<string> {
    const appId = `org.example.${name}`
    return this.#install(appId, testViewPackage(appId, html, surfaces))
  }

  /** Brings out another release of an App with a page, which its user gets. */
  async updateHostileView(name: string, html: string) {
    const appId = `org.example.${name}`
    await this.#update(appId, testViewPackage(appId, html, undefined, { version: '1.1.0' }))
  }

  /** The same for one of our own Apps. */
  async updateSample(name: string) {
    await this.#update(`cloud.quenzo.${name}`, await buildSample(name, { version: `99.0.${updates++}` }))
  }

  async #update(appId: string, next: ReturnType<typeof testPackage>) {
    const { releaseId } = await publishRelease(this.#database, next)
    const { id } = await this.#database
      .selectFrom('appInstallation')
      .select('id')
      .where('appId', '=', appId)
      .where('ownerId', '=', await this.#id())
      .executeTakeFirstOrThrow()
    await changeInstallation(this.#database, id, { releaseId })
  }

  /** Installs an App for the toolbar. */
  async installToolbarView(name: string, html: string, title = 'Beans') {
    const appId = `org.example.${name}`
    await this.#install(appId, testViewPackage(appId, html, ['app/toolbar'], { title }))
  }

  async #install(appId: string, release: ReturnType<typeof testPackage>): Promise<string> {
    const { releaseId } = await publishRelease(this.#database, release)
    const consent = { target: 'web' as const, optionalCapabilities: [], networkDomains: [] }
    await installApp(this.#database, await this.#id(), { releaseId, targetConsents: [consent] })
    return `/apps/run/${appId}/main`
  }

  async uninstall(installationId: string) {
    await uninstallApp(this.#database, await this.#id(), { installationId, mode: 'retain' })
  }

  /** As on another device. */
  async switchOff(installationId: string) {
    await setAppEnabled(this.#database, await this.#id(), installationId, false)
  }

  withdraw = (appId: string) => withdrawApp(this.#database, appId)

  close = () => this.#database.destroy()
}

/** Browsers log for each sandbox that a page's own policy can't say who may frame it. */
export const sandboxNotice = /frame-ancestors/

export const test = base.extend<{ apps: AppOwner }>({
  apps: async ({ service, account }, use) => {
    const apps = new AppOwner(service.dataFolder, account)
    await use(apps)
    await apps.close()
  },
})
