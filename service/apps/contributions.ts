import { TRPCError } from '@trpc/server'
import type {
  AppContribution,
  ContributionContext,
  ContributionLayout,
  ContributionPlace,
  RuntimeInvocation,
} from '../../src/contracts/apps/appContribution.ts'
import type { AppManifest } from '../../src/contracts/apps/manifest/manifestFields.ts'
import {
  checkTargetCompatibility,
  HOST_VERSION,
  RUNTIME_API_VERSION,
} from '../../src/contracts/apps/manifest/targetCompatibility.ts'
import type { TargetConsent } from '../../src/contracts/apps/marketplace/installation.ts'
import type { AppTarget } from '../../src/contracts/apps/vocabulary.ts'
import type { Database } from '../database/openDatabase.ts'
import { grantedOn } from './grants.ts'
import { notInstalled } from './installations.ts'

/** Clients for other targets check their own version. */
export const isCompatible = (manifest: AppManifest, target: AppTarget) =>
  target !== 'web' ||
  checkTargetCompatibility(manifest, target, {
    hostVersion: HOST_VERSION,
    runtimeApiVersion: RUNTIME_API_VERSION,
  }).compatible

const installedApps = (database: Database, ownerId: string) =>
  database
    .selectFrom('appInstallation')
    .innerJoin('appRelease', 'appRelease.id', 'releaseId')
    .select(['appInstallation.id', 'releaseId', 'state', 'consentsJson', 'manifestJson'])
    .where('ownerId', '=', ownerId)
    .where('state', '!=', 'UNINSTALLED')
    .orderBy('appInstallation.createdAt')

type Installed = Awaited<ReturnType<ReturnType<typeof installedApps>['execute']>>[number]

/** The entries of an App on a target, in the order that it has declared. */
function contributionsOf(
  { id: installationId, releaseId, state, consentsJson, manifestJson }: Installed,
  target: AppTarget,
): AppContribution[] {
  const manifest: AppManifest = JSON.parse(manifestJson)
  const consents: TargetConsent[] = JSON.parse(consentsJson)
  // The user has installed it for other clients alone.
  if (!consents.some((consent) => consent.target === target)) return []
  const { capabilities } = grantedOn(manifest, consents, target)
  const isRunning = state === 'ENABLED' && isCompatible(manifest, target)
  const items = manifest.contributes.items.toSorted((a, b) => a.order - b.order)
  return items.map((item) => {
    const command = manifest.commands.find(({ id }) => id === item.handler)
    const requires = command?.requires ?? []
    const missingCapabilities = requires.filter((capability) => !capabilities.has(capability))
    return {
      key: `${installationId}:${item.id}`,
      installationId,
      appId: manifest.appId,
      releaseId,
      target,
      contributionId: item.id,
      kind: item.kind,
      surface: item.surface,
      handler: item.handler,
      titleKey: item.titleKey,
      group: item.group ?? null,
      order: item.order,
      collapsed: false,
      typeKeys: item.kind === 'view' ? item.typeKeys : [],
      ...(item.kind === 'view' && { icon: item.icon, ...(item.viewId && { viewId: item.viewId }) }),
      commandId: command?.id ?? null,
      agentCallable: command?.agentCallable ?? false,
      requires,
      enabled: isRunning && missingCapabilities.length === 0,
      missingCapabilities,
    }
  })
}

/** What the user's Apps add to a surface, the App first that was installed first. */
export async function listContributions(
  database: Database,
  ownerId: string,
  place: ContributionPlace,
): Promise<AppContribution[]> {
  const apps = await installedApps(database, ownerId).execute()
  const { collapsed } = await readLayout(database, ownerId, place)
  return apps
    .flatMap((app) => contributionsOf(app, place.target))
    .filter((item) => item.surface === place.surface)
    .map((item) => ({
      ...item,
      // Layouts name an entry by either key.
      collapsed:
        collapsed.includes(item.key) || collapsed.includes(`app:${item.appId}:${item.contributionId}`),
    }))
}

/** How the user has arranged a surface. */
export async function readLayout(
  database: Database,
  ownerId: string,
  { target, surface }: ContributionPlace,
): Promise<ContributionLayout> {
  const layout = await database
    .selectFrom('contributionLayout')
    .select(['orderJson', 'collapsedJson'])
    .where('ownerId', '=', ownerId)
    .where('target', '=', target)
    .where('surface', '=', surface)
    .executeTakeFirst()
  if (!layout) return { order: [], collapsed: [] }
  return { order: JSON.parse(layout.orderJson), collapsed: JSON.parse(layout.collapsedJson) }
}

interface Opened {
  target: AppTarget
  key: string
  context: ContributionContext
}

/** Permits a client to run an entry. Clients ask again while it runs, and stop it when the answer has changed. */
export async function prepareInvocation(
  database: Database,
  ownerId: string,
  { target, key, context }: Opened,
): Promise<RuntimeInvocation> {
  const [installationId = ''] = key.split(':')
  const app = await installedApps(database, ownerId)
    .where('appInstallation.id', '=', installationId)
    .executeTakeFirst()
  const item = app && contributionsOf(app, target).find((other) => other.key === key)
  if (!item) throw notInstalled()
  if (item.surface !== context.surface) {
    throw new TRPCError({ code: 'BAD_REQUEST', message: 'This entry does not stand there.' })
  }
  if (!item.enabled) {
    throw new TRPCError({ code: 'FORBIDDEN', message: 'This App is switched off, or may not do that.' })
  }
  const { appId, releaseId, contributionId, commandId } = item
  return { installationId, appId, releaseId, target, contributionId, commandId, context }
}
