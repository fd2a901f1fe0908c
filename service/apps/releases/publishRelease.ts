import { randomUUID } from 'node:crypto'
import { TRPCError } from '@trpc/server'
import type { Database } from '../../database/openDatabase.ts'
import { Faults } from './Faults.ts'
import { findForeignOwner } from './findForeignOwner.ts'
import { type CheckedPackage, readPackage } from './readPackage.ts'

/** Stores a release whose package has been checked. */
export async function storeRelease(database: Database, { manifest, archives, artifacts }: CheckedPackage) {
  const { appId, version } = manifest
  const releaseId = randomUUID()
  await database.transaction().execute(async (transaction) => {
    const release = await transaction
      .insertInto('appRelease')
      .values({
        id: releaseId,
        appId,
        version,
        manifestJson: JSON.stringify(manifest),
        createdAt: Date.now(),
      })
      .onConflict((conflict) => conflict.doNothing())
      .returning('id')
      .executeTakeFirst()
    if (!release) throw refusal([`${appId} ${version} has already been published`])
    for (const archive of archives) {
      await transaction
        .insertInto('appArchive')
        .values({ releaseId, ...archive })
        .execute()
    }
    for (const { target, resources, ...artifact } of artifacts) {
      await transaction
        .insertInto('appArtifact')
        .values({
          releaseId,
          target,
          sha256: artifact.sha256,
          resourceIndexJson: JSON.stringify(artifact.resourceIndex),
          localeIndexJson: JSON.stringify(artifact.localeIndex),
          provenanceJson: JSON.stringify(artifact.provenance),
          bundle: artifact.bundle,
        })
        .execute()
      for (const resource of resources) {
        await transaction
          .insertInto('appResource')
          .values({ releaseId, target, ...resource })
          .execute()
      }
    }
  })
  return { releaseId }
}

/** One line for each fault. */
export const refusal = (faults: readonly string[]) =>
  new TRPCError({ code: 'BAD_REQUEST', message: faults.join('\n') })

/** Checks and stores a release package without listing it. Rejects with all that is wrong with it, for its author. */
export async function publishRelease(database: Database, given: unknown): Promise<{ releaseId: string }> {
  const faults = new Faults()
  const release = readPackage(given, faults)
  if (!release) throw refusal(faults.found)
  const owner = await findForeignOwner(database, release.manifest)
  if (owner) throw refusal([owner])
  return storeRelease(database, release)
}
