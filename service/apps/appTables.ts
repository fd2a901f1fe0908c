import type { AppTarget } from '../../src/contracts/apps/vocabulary.ts'

/** A user's order of built-in and App entries on one surface. */
interface ContributionLayoutTable {
  ownerId: string
  target: string
  surface: string
  orderJson: string
  collapsedJson: string
}

interface AppReleaseTable {
  id: string
  appId: string
  version: string
  manifestJson: string
  createdAt: number
}

/** Source code and other proofs of how a release was built. */
interface AppArchiveTable {
  releaseId: string
  kind: string
  name: string
  mediaType: string
  content: Uint8Array
}

/** What a release runs on one target. */
interface AppArtifactTable {
  releaseId: string
  target: AppTarget
  sha256: string
  resourceIndexJson: string
  localeIndexJson: string
  provenanceJson: string
  bundle: Uint8Array
}

interface AppResourceTable {
  releaseId: string
  target: AppTarget
  id: string
  sha256: string
  content: Uint8Array
}

interface AppInstallationTable {
  id: string
  ownerId: string
  appId: string
  releaseId: string
  /** An update that waits for the user's consent. */
  pendingReleaseId: string | null
  /** An uninstalled App keeps its data until the user deletes it. A revoked one was withdrawn from the marketplace. */
  state: 'ENABLED' | 'DISABLED' | 'REVOKED' | 'UNINSTALLED'
  /** The state that a revoked App returns to when it is listed again. */
  revokedFrom: 'ENABLED' | 'DISABLED' | null
  /** What the user has granted, for each target. */
  consentsJson: string
  createdAt: number
}

/** A short-lived session in which a client reads and writes an App's data. */
interface AppSessionTable {
  tokenHash: string
  /** The sign-in with which the session ends. */
  signInId: string
  installationId: string
  target: AppTarget
  expiresAt: number
}

/** A record of an App. Its data have been checked against their type. */
interface AppEntityTable {
  id: string
  installationId: string
  typeKey: string
  version: number
  trashedAt: number | null
  createdAt: number
  updatedAt: number
  idempotencyKey: string | null
  /** Bytes. */
  size: number
  dataJson: string
}

/** A setting of an App. */
interface AppStateTable {
  installationId: string
  namespace: string
  key: string
  version: number
  expiresAt: number | null
  updatedAt: number
  size: number
  valueJson: string
}

interface AppAssetTable {
  id: string
  installationId: string
  entityId: string
  name: string
  mime: string
  createdAt: number
  size: number
  content: Uint8Array
}

interface AppSecretTable {
  id: string
  installationId: string
  version: number
  trashedAt: number | null
  createdAt: number
  updatedAt: number
  sealedPayload: string
}

/** An App in the marketplace. Without a release it has been withdrawn. */
interface AppListingTable {
  appId: string
  releaseId: string | null
  /** When its first release was listed. */
  listedAt: number
}

interface AppCommentTable {
  id: string
  appId: string
  ownerId: string
  createdAt: number
  body: string
  /** Before any correction. */
  firstBody: string
}

/** The data of a deleted App, kept for a day in case the answer with it was lost. */
interface AppExportTable {
  installationId: string
  ownerId: string
  appId: string
  expiresAt: number
}

interface AppExportPartTable {
  installationId: string
  position: number
  sealedText: string
}

export interface AppTables {
  contributionLayout: ContributionLayoutTable
  appRelease: AppReleaseTable
  appArchive: AppArchiveTable
  appArtifact: AppArtifactTable
  appResource: AppResourceTable
  appInstallation: AppInstallationTable
  appListing: AppListingTable
  appComment: AppCommentTable
  appExport: AppExportTable
  appExportPart: AppExportPartTable
  appSession: AppSessionTable
  appEntity: AppEntityTable
  appState: AppStateTable
  appAsset: AppAssetTable
  appSecret: AppSecretTable
}
