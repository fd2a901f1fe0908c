import { TRPCError } from '@trpc/server'
import { sql } from 'kysely'
import type { z } from 'zod'
import type { AppManifest } from '../../../src/contracts/apps/manifest/manifestFields.ts'
import type {
  MarketplaceApp,
  MarketplaceAppDetail,
  MarketplacePage,
} from '../../../src/contracts/apps/marketplace/marketplace.ts'
import type { appMarketplaceInputs } from '../../../src/contracts/apps/marketplace/marketplaceInputs.ts'
import { APP_TARGETS, type Capability } from '../../../src/contracts/apps/vocabulary.ts'
import { findsAll } from '../../../src/contracts/searchable.ts'
import type { Database } from '../../database/openDatabase.ts'
import { readCursor, writeCursor } from '../pageCursor.ts'
import { readListingTexts } from './listingTexts.ts'
import { publisherOf } from './publisherOf.ts'

/** Refuses releases that nobody has reviewed, or that have been withdrawn. */
export async function requireListed(database: Database, releaseId: string) {
  const listing = await database
    .selectFrom('appRelease')
    .leftJoin('appListing', 'appListing.appId', 'appRelease.appId')
    .select('appListing.releaseId')
    .where('appRelease.id', '=', releaseId)
    .executeTakeFirst()
  if (listing?.releaseId === releaseId) return
  const message = listing?.releaseId
    ? 'A newer version of this App has come out. Please look at what it asks for.'
    : 'This App has been withdrawn from the marketplace, so it can no longer be installed.'
  throw new TRPCError({ code: 'CONFLICT', message })
}

/** The same for installations. Those who have the release already may change what it is granted. */
export async function requireInstallable(database: Database, ownerId: string, releaseId: string) {
  const installation = await database
    .selectFrom('appInstallation')
    .select('id')
    .where('ownerId', '=', ownerId)
    .where('releaseId', '=', releaseId)
    .where('state', 'in', ['ENABLED', 'DISABLED'])
    .executeTakeFirst()
  if (!installation) await requireListed(database, releaseId)
}

/** All listed Apps, and the withdrawn ones that this user has: they must be able to remove them. */
const offeredTo = (database: Database, userId: string) =>
  database
    .selectFrom('appListing')
    .leftJoin('appInstallation', (join) =>
      join.onRef('appInstallation.appId', '=', 'appListing.appId').on('ownerId', '=', userId),
    )
    .innerJoin('appRelease', (join) =>
      join.on('appRelease.id', '=', sql`ifnull(appListing.releaseId, appInstallation.releaseId)`),
    )
    .select((eb) => [
      'appListing.appId',
      'appListing.listedAt',
      'appListing.releaseId as listedReleaseId',
      'appRelease.id as releaseId',
      'version',
      'manifestJson',
      eb
        .selectFrom('appComment')
        .select(eb.fn.countAll<number>().as('count'))
        .whereRef('appComment.appId', '=', 'appListing.appId')
        .as('commentCount'),
      eb
        .selectFrom('appInstallation as others')
        .select(eb.fn.countAll<number>().as('count'))
        .whereRef('others.appId', '=', 'appListing.appId')
        .where('others.state', '!=', 'UNINSTALLED')
        .as('installCount'),
    ])

type Offered = Awaited<ReturnType<ReturnType<typeof offeredTo>['execute']>>[number]

async function describeApp(database: Database, app: Offered, locale: string) {
  const manifest: AppManifest = JSON.parse(app.manifestJson)
  const { name, summary, description, direction } = await readListingTexts(
    database,
    { ...app, manifest },
    locale,
  )
  const iconUrl = manifest.listing.media?.iconUrl
  const listing: MarketplaceApp = {
    appId: app.appId,
    releaseId: app.releaseId,
    name,
    summary,
    version: app.version,
    ...(iconUrl && { media: { iconUrl } }),
    publisher: publisherOf(manifest),
    stats: { likeCount: 0, commentCount: app.commentCount ?? 0, installCount: app.installCount ?? 0 },
  }
  return { listing, manifest, description, direction }
}

/** A page of the marketplace, the newest Apps first. A search finds names and summaries. */
export async function listApps(
  database: Database,
  userId: string,
  { locale, target, query: search = '', cursor, limit }: z.output<typeof appMarketplaceInputs.list>,
): Promise<MarketplacePage<MarketplaceApp>> {
  let query = offeredTo(database, userId)
  if (target) {
    query = query.where(sql<boolean>`json_type(manifestJson, ${`$.targets.${target}`}) IS NOT NULL`)
  }
  if (cursor) {
    const { time, id } = readCursor(cursor)
    query = query.where(sql<boolean>`(appListing.listedAt, appListing.appId) < (${time}, ${id})`)
  }
  // What an App is called stands in the files of its release, out of the database's sight.
  if (!search) query = query.limit(limit + 1)
  const rows = await query
    .orderBy('appListing.listedAt', 'desc')
    .orderBy('appListing.appId', 'desc')
    .execute()
  const described = await Promise.all(
    rows.map(async (app) => ({ ...app, ...(await describeApp(database, app, locale)) })),
  )
  const found = described.filter(({ listing: { name, summary } }) =>
    findsAll(search, { in: [name, summary] }),
  )
  const shown = found.slice(0, limit)
  const last = found.length > limit ? shown.at(-1) : undefined
  return {
    items: shown.map(({ listing }) => listing),
    ...(last && { nextCursor: writeCursor({ time: last.listedAt, id: last.appId }) }),
  }
}

const readsForeignData: readonly Capability[] = [
  'notes:read:current',
  'notes:read:selected',
  'notes:read:all',
  'files:selected',
  'browser:active-tab',
  'device:geolocation',
]
const sendsElsewhere: readonly Capability[] = ['network:http', 'network:stream', 'provider:connect']

/** Whether an App can carry away what is not its own. */
export function riskTierOf({ permissions, targets }: AppManifest): MarketplaceAppDetail['riskTier'] {
  const declared = new Set([
    ...permissions.required,
    ...permissions.optional,
    ...Object.values(targets).flatMap((target) => [
      ...(target?.permissions ?? []),
      ...(target?.optionalPermissions ?? []),
    ]),
  ])
  const canDoOneOf = (capabilities: readonly Capability[]) =>
    capabilities.some((capability) => declared.has(capability))
  return canDoOneOf(readsForeignData) && canDoOneOf(sendsElsewhere) ? 'high' : 'standard'
}

export async function readAppDetail(
  database: Database,
  userId: string,
  { appId, locale }: z.output<typeof appMarketplaceInputs.detail>,
): Promise<MarketplaceAppDetail> {
  const app = await offeredTo(database, userId).where('appListing.appId', '=', appId).executeTakeFirst()
  if (!app) throw new TRPCError({ code: 'NOT_FOUND', message: 'The marketplace does not list this App.' })
  const { listing, manifest, description, direction } = await describeApp(database, app, locale)
  return {
    ...listing,
    isWithdrawn: app.listedReleaseId === null,
    manifest,
    description,
    direction,
    riskTier: riskTierOf(manifest),
    targets: APP_TARGETS.filter((target) => manifest.targets[target]),
    source: { license: manifest.license, repository: manifest.source.repository },
  }
}
