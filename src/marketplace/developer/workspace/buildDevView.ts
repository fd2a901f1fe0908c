import type { LoadedCustomView } from '../../../apps/customView/host/LoadedCustomView.ts'
import type { AppContribution } from '../../../contracts/apps/appContribution.ts'
import type { DevSnapshot } from '../../../contracts/apps/development/devMessages.ts'
import { declaredGrants } from '../connection/permissionExpansion.ts'
import { findResource, pickSnapshotLocale } from './snapshotResources.ts'

/** What the views of all builds share until the workspace closes. */
export type DevViewData = Pick<LoadedCustomView, 'storage' | 'assets' | 'entities' | 'onActivity'>

export interface DevView {
  item: AppContribution
  loaded: LoadedCustomView
}

/** All that a build asks for. Its developer has no need to grant it piece by piece. */
export const webTargetCapabilities = ({ manifest }: DevSnapshot) => [
  ...declaredGrants(manifest, 'web').capabilities,
]

/** The page that a build brings along, as the hosts of views take it. */
export function buildDevView(snapshot: DevSnapshot, data: DevViewData): DevView | undefined {
  const { manifest, sessionId, snapshotId, appId, target } = snapshot
  const entry = manifest.contributes.items.find((item) => item.kind === 'view' && item.viewId)
  if (entry?.kind !== 'view' || !entry.viewId) return undefined
  const { viewId, id: contributionId, surface, handler, titleKey, order, icon, group = null } = entry
  const view = manifest.ui.customViews.find(({ id }) => id === viewId)
  const document = findResource(snapshot, `ui.${viewId}`, 'document')
  if (!view || !document) return undefined
  const { id: _id, entry: _entry, ...window } = view
  return {
    item: {
      key: `dev:${contributionId}`,
      installationId: `dev:${sessionId}`,
      appId,
      releaseId: snapshotId,
      target,
      contributionId,
      kind: 'view',
      surface,
      handler,
      titleKey,
      order,
      viewId,
      icon,
      group,
      collapsed: false,
      typeKeys: [],
      commandId: null,
      agentCallable: false,
      requires: [],
      enabled: true,
      missingCapabilities: [],
    },
    loaded: {
      ...window,
      ...data,
      html: document.body,
      networkDomains: manifest.network.domains,
      capabilities: webTargetCapabilities(snapshot),
    },
  }
}

/** The title that a build gives its page, or the title's key. */
export function devViewTitle(snapshot: DevSnapshot, titleKey: string, language: string): string {
  try {
    const { messages } = pickSnapshotLocale(snapshot, language)
    // Without the check, "constructor" would be a function.
    return (Object.hasOwn(messages, titleKey) && messages[titleKey]) || titleKey
  } catch {
    return titleKey
  }
}
