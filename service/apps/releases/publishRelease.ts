import { randomUUID } from 'node:crypto'
import { TRPCError } from '@trpc/server'
import { core } from 'zod'
import {
  type ReleasePackage,
  releasePackageSchema,
} from '../../../src/contracts/apps/release/releasePackage.ts'
import type { Database } from '../../database/openDatabase.ts'
import { decodeBase64, readArtifact } from './readArtifact.ts'
import { sha256 } from './sha256.ts'

function readArchive({
  kind,
  name,
  mediaType,
  sha256: digest,
  bytesBase64,
}: ReleasePackage['archives'][number]) {
  const content = decodeBase64(bytesBase64)
  if (sha256(content) !== digest) throw new Error(`The archive ${name} does not match its digest`)
  return { kind, name, mediaType, content }
}

function readPackage(given: unknown) {
  const { manifest, archives, artifacts } = releasePackageSchema.parse(given)
  return {
    manifest,
    archives: archives.map(readArchive),
    artifacts: artifacts.map((artifact) => readArtifact(artifact, manifest)),
  }
}

/** Checks and stores a release package. Rejects with all that is wrong with it, for its author. */
export async function publishRelease(database: Database, given: unknown): Promise<{ releaseId: string }> {
  const { manifest, archives, artifacts } = refuseFaults(() => readPackage(given))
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
    if (!release) throw refusal(`${appId} ${version} has already been published`)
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

const refusal = (message: string) => new TRPCError({ code: 'BAD_REQUEST', message })

function refuseFaults<T>(read: () => T): T {
  try {
    return read()
  } catch (error) {
    if (error instanceof core.$ZodError) {
      throw refusal(error.issues.map(({ path, message }) => `${path.join('.')}: ${message}`).join('\n'))
    }
    throw refusal(error instanceof Error ? error.message : String(error))
  }
}
