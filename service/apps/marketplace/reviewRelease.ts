import { z } from 'zod'
import type { AppManifest } from '../../../src/contracts/apps/manifest/manifestFields.ts'
import { manifestFields } from '../../../src/contracts/apps/manifest/manifestFields.ts'
import { compareSemanticVersions } from '../../../src/contracts/apps/semanticVersion.ts'
import { canonicalJson, sortedBy } from '../../../src/contracts/apps/sorting.ts'
import type { Database } from '../../database/openDatabase.ts'
import { Faults } from '../releases/Faults.ts'
import { findForeignOwner } from '../releases/findForeignOwner.ts'
import { refusal } from '../releases/publishRelease.ts'
import { type CheckedPackage, readPackage } from '../releases/readPackage.ts'
import { isOfficial } from './publisherOf.ts'

interface KnownRelease {
  releaseId: string
  manifest: AppManifest
}

/** A release that can be listed. */
export interface Review {
  release: CheckedPackage
  /** What the marketplace offers of this App until now. */
  listed?: KnownRelease
  /** The same release, if it was stored before. */
  stored?: KnownRelease
}

const releases = (database: Database) =>
  database.selectFrom('appRelease').select(['appRelease.id', 'manifestJson'])

const known = (row: { id: string; manifestJson: string } | undefined): KnownRelease | undefined =>
  row && { releaseId: row.id, manifest: JSON.parse(row.manifestJson) }

/** Whether a stored release holds what a package does: what was reviewed must be what is listed. */
async function isSame(database: Database, stored: KnownRelease, { manifest, artifacts }: CheckedPackage) {
  const rows = await database
    .selectFrom('appArtifact')
    .select(['target', 'sha256', 'resourceIndexJson'])
    .where('releaseId', '=', stored.releaseId)
    .orderBy('target')
    .execute()
  const given = sortedBy(artifacts, ({ target }) => target).map(({ target, sha256, resourceIndex }) => ({
    target,
    sha256,
    resourceIndexJson: JSON.stringify(resourceIndex),
  }))
  return canonicalJson([stored.manifest, rows]) === canonicalJson([manifest, given])
}

const { appId, version, source } = manifestFields.shape
const identity = z.object({ manifest: z.object({ appId, version, source }) })

/** Checks whether the marketplace can take a release package. Rejects with all that is wrong with it. */
export async function reviewRelease(
  database: Database,
  given: unknown,
  { isOurs = false } = {},
): Promise<Review> {
  const faults = new Faults()
  const release = readPackage(given, faults)
  // A package with other faults may still tell whose it is.
  const named = identity.safeParse(given).data?.manifest
  if (!named) throw refusal(faults.found)
  const owner = await findForeignOwner(database, named)
  if (owner) faults.add(owner)
  if (!isOurs && isOfficial(named.appId)) faults.add('Only our own Apps have an id under cloud.quenzo.')

  const listed = known(
    await releases(database)
      .innerJoin('appListing', 'appListing.releaseId', 'appRelease.id')
      .where('appListing.appId', '=', named.appId)
      .executeTakeFirst(),
  )
  if (listed && compareSemanticVersions(named.version, listed.manifest.version) <= 0) {
    faults.add(
      `${named.appId} ${listed.manifest.version} is already listed, and a new release needs a higher version`,
    )
  }
  const stored = known(
    await releases(database)
      .where('appId', '=', named.appId)
      .where('version', '=', named.version)
      .executeTakeFirst(),
  )
  if (stored && release && !(await isSame(database, stored, release))) {
    faults.add(`${named.appId} ${named.version} has been published with other content`)
  }
  if (!release || faults.found.length > 0) throw refusal(faults.found)
  return { release, listed, stored }
}
