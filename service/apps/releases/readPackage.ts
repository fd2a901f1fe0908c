import { z } from 'zod'
import { manifestFields } from '../../../src/contracts/apps/manifest/manifestFields.ts'
import {
  archiveSchema,
  artifactSchema,
  type ReleasePackage,
  releasePackageSchema,
} from '../../../src/contracts/apps/release/releasePackage.ts'
import type { Faults } from './Faults.ts'
import { type DeclaredParts, decodeBase64, readArtifact } from './readArtifact.ts'
import { sha256 } from './sha256.ts'

type Archive = ReleasePackage['archives'][number]

function readArchive({ kind, name, mediaType, sha256: digest, bytesBase64 }: Archive) {
  const content = decodeBase64(bytesBase64)
  if (sha256(content) !== digest) throw new Error(`The archive ${name} does not match its digest`)
  return { kind, name, mediaType, content }
}

const { targets, minRuntimeApi, locales, ui, icons, listing, contributes } = manifestFields.shape
const declaredParts = z.object({ targets, minRuntimeApi, locales, ui, icons, listing, contributes })

/** Items that are faulty themselves have been reported already. */
const validItems = <T>(schema: z.core.$ZodType<T>) =>
  z.array(z.unknown()).transform((items) => items.flatMap((item) => z.safeParse(schema, item).data ?? []))

/** What can be checked further, although other parts are faulty. */
const readableParts = z.object({
  manifest: declaredParts.optional().catch(undefined),
  archives: validItems(archiveSchema).catch([]),
  artifacts: validItems(artifactSchema).catch([]),
})

/** Checks a release package. Returns nothing if there are faults. */
export function readPackage(given: unknown, faults: Faults) {
  const whole = faults.read(() => releasePackageSchema.parse(given))
  const parts = whole ?? readableParts.safeParse(given).data
  if (!parts) return undefined
  const declared: DeclaredParts | undefined = parts.manifest
  const archives = parts.archives.flatMap((archive) => faults.read(() => readArchive(archive)) ?? [])
  const artifacts = parts.artifacts.flatMap(
    (artifact) => (declared && readArtifact(artifact, declared, faults)) ?? [],
  )
  return whole && faults.found.length === 0 ? { manifest: whole.manifest, archives, artifacts } : undefined
}

export type CheckedPackage = NonNullable<ReturnType<typeof readPackage>>
