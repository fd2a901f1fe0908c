import { buildSample } from '../../samples/build/buildSample.ts'
import { listRelease, withdrawApp } from '../../service/apps/marketplace/listRelease.ts'
import { reviewRelease } from '../../service/apps/marketplace/reviewRelease.ts'
import { type Database, openDatabase } from '../../service/database/openDatabase.ts'
import { test as base } from '../accounts/journey.ts'

/** The administrator, who decides what the marketplace offers. */
class Shopkeeper {
  readonly #database: Database

  constructor(dataFolder: string) {
    this.#database = openDatabase(dataFolder)
  }

  /** Offers a stranger's App, which keeps habits. The changes are those of its manifest. */
  async offer(changes: { appId: string; version?: string; [field: string]: unknown }) {
    const source = { repository: `https://code.example/${changes.appId}`, revision: 'a'.repeat(40) }
    const release = await buildSample('habits', { source, ...changes })
    await listRelease(this.#database, await reviewRelease(this.#database, release))
  }

  withdraw = (appId: string) => withdrawApp(this.#database, appId)

  /** All that the service keeps of an App's users. */
  async countKept(appId: string): Promise<number> {
    const { count } = await this.#database
      .selectFrom('appInstallation')
      .leftJoin('appEntity', 'appEntity.installationId', 'appInstallation.id')
      .select((eb) => eb.fn.countAll<number>().as('count'))
      .where('appId', '=', appId)
      .executeTakeFirstOrThrow()
    return count
  }

  close = () => this.#database.destroy()
}

export const test = base.extend<{ shop: Shopkeeper }>({
  shop: async ({ service }, use) => {
    const shop = new Shopkeeper(service.dataFolder)
    await use(shop)
    await shop.close()
  },
})
