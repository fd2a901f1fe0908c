import type { FollowedSite } from '../../../src/contracts/publishing/hub.ts'
import type { Database } from '../../database/openDatabase.ts'

/** The browser fetches these sites directly, so they don't learn who follows them. */
export async function listFollowedSites(database: Database, ownerId: string): Promise<FollowedSite[]> {
  const sites = await database
    .selectFrom('siteFollow')
    .select('siteUrl')
    .where('ownerId', '=', ownerId)
    .orderBy('createdAt')
    .execute()
  return sites.map(({ siteUrl }) => ({
    id: siteUrl,
    siteName: new URL(siteUrl).host,
    siteUrl,
    siteAvatar: '',
  }))
}

export async function followSite(database: Database, ownerId: string, siteUrl: string) {
  await database
    .insertInto('siteFollow')
    .orIgnore()
    .values({ ownerId, siteUrl, createdAt: Date.now() })
    .execute()
  return true
}

export async function unfollowSite(database: Database, ownerId: string, siteUrl: string) {
  await database
    .deleteFrom('siteFollow')
    .where('ownerId', '=', ownerId)
    .where('siteUrl', '=', siteUrl)
    .execute()
  return true
}
