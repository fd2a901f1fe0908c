import * as z from 'zod/mini'
import { appManifestSchema } from '../manifest/appManifest.ts'
import { isDistinct, type RuleIssue, rules, sha256Hex, textOf } from '../schemaParts.ts'
import { APP_TARGETS } from '../vocabulary.ts'

export const RELEASE_PACKAGE_FORMAT_VERSION = 1

const base64 = z.string().check(z.regex(/^[A-Za-z\d+/]*={0,2}$/))

const neededArchives = ['SOURCE', 'LOCKFILE', 'BUILD_RECIPE', 'LICENSE', 'MANIFEST'] as const

export const archiveSchema = z.strictObject({
  kind: z.enum([...neededArchives, 'PROVENANCE']),
  name: textOf(1, 160),
  mediaType: textOf(3, 128),
  sha256: sha256Hex,
  bytesBase64: base64,
})

export const artifactSchema = z.strictObject({
  target: z.enum(APP_TARGETS),
  entry: textOf(1, 512),
  minHostVersion: textOf(1, 64),
  minRuntimeApi: textOf(1, 64),
  /** Of the bundle. */
  sha256: sha256Hex,
  bytesBase64: base64,
  resourceIndex: z.unknown(),
  localeIndex: z.unknown(),
  resourceFiles: z.record(z.string(), base64),
  provenance: z.record(z.string(), z.unknown()),
})

/** A rule of the list alone, so that authors hear of it whatever else is wrong. */
const findArchiveIssues = (archives: readonly z.output<typeof archiveSchema>[]): RuleIssue[] => [
  ...(isDistinct(archives.map(({ kind, name }) => `${kind} ${name}`))
    ? []
    : [{ path: [], message: 'archive identities must be unique' }]),
  ...neededArchives
    .filter((kind) => !archives.some((other) => other.kind === kind))
    .map((kind) => ({ path: [], message: `missing ${kind} archive` })),
]

const fields = z.strictObject({
  formatVersion: z.literal(RELEASE_PACKAGE_FORMAT_VERSION),
  manifest: appManifestSchema,
  archives: z.array(archiveSchema).check(z.minLength(5), z.maxLength(16), rules(findArchiveIssues)),
  artifacts: z.array(artifactSchema).check(z.minLength(1), z.maxLength(5)),
})

/** A release of an App as its author hands it in: what it is, how it was built, and what runs on each target. */
export type ReleasePackage = z.output<typeof fields>

function findIssues({ manifest, artifacts }: ReleasePackage): RuleIssue[] {
  const targets = artifacts.map(({ target }) => target)
  return [
    ...(isDistinct(targets) ? [] : [{ path: ['artifacts'], message: 'artifact targets must be unique' }]),
    ...(targets.sort().join() === Object.keys(manifest.targets).sort().join()
      ? []
      : [{ path: ['artifacts'], message: 'artifact targets must exactly match the Manifest' }]),
  ]
}

export const releasePackageSchema = fields.check(rules(findIssues))
