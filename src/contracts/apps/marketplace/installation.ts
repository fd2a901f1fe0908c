import type { z } from 'zod'
import type { appInstallationInputs } from '../appContributionInputs.ts'
import type { Capability } from '../vocabulary.ts'

/** What a user has granted on one target, beyond what the App needs anyway. */
export type TargetConsent = z.output<typeof appInstallationInputs.install>['targetConsents'][number]

/**
 * REVOKED: the App was withdrawn from the marketplace. FUSED: it is listed again, and starts once it is updated. UNINSTALLED:
 * only its data is left. This service knows no SUSPENDED or PENDING_RECONSENT, but others do.
 */
export type InstallationState =
  'ENABLED' | 'DISABLED' | 'PENDING_RECONSENT' | 'FUSED' | 'SUSPENDED' | 'REVOKED' | 'UNINSTALLED'

interface Permissions {
  capabilities: readonly Capability[]
  networkDomains: readonly string[]
}

/** What an installed App asks for on the web, and what its user has granted. */
export interface KnownPermissions {
  asked: Permissions
  granted: Permissions
}

/** A user's installation of an App. */
export interface InstallationSummary {
  appId: string
  installationId: string
  state: InstallationState
  /** The release that runs. */
  activeReleaseId: string
  activeVersion: string
  /** An update that waits for the user's consent, or an empty text. */
  pendingReleaseId: string
  permissions: KnownPermissions
}

/** What an App has stored. */
export interface InstallationUsage {
  entityCount: number
  assetCount: number
  trashedEntityCount: number
  totalBytes: number | string
}

/** An update that an installed App can get. */
export interface PendingUpdate {
  installationId: string
  releaseId: string
}

export interface StageUpgradeResult {
  /** The update waits until the user has agreed to what it asks for. */
  requiresConfirmation: boolean
}

/** What becomes of an App's data when it is uninstalled. */
export type UninstallMode = z.output<typeof appInstallationInputs.uninstall>['mode']
