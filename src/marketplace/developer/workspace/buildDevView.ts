import type { LoadedCustomView } from '../../../apps/customView/host/LoadedCustomView.ts'
import type { AppContribution } from '../../../contracts/apps/appContribution.ts'
import { shownTitle } from '../../../contracts/apps/consent/shownTitle.ts'
import type { DevSnapshot } from '../../../contracts/apps/development/devMessages.ts'
import { declaredGrants } from '../connection/permissionExpansion.ts'
import { findResource, pickSnapshotLocale } from './snapshotResources.ts'

/** Data shared by the views of all builds until the workspace closes. */
export type DevViewData = Pick<LoadedCustomView, 'storage' | 'assets' | 'entities' | 'onActivity'>

export interface DevView {
  item: AppContribution
  loaded: LoadedCustomView
}

/** All permissions of a build. They are granted without asking the developer for each. */
export const webTargetCapabilities = ({ manifest }: DevSnapshot) => [
  ...declaredGrants(manifest, 'web').capabilities,
]

/** Returns a build's HTML view in the form that view hosts expect, or undefined if it has none. */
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

/** Returns the translated title of a build's page, or its key. */
export function devViewTitle(snapshot: DevSnapshot, titleKey: string, language: string): string {
  try {
    const { messages } = pickSnapshotLocale(snapshot, language)
    // For the key "constructor", a plain lookup would return a function.
    const title = (Object.hasOwn(messages, titleKey) && messages[titleKey]) || titleKey
    return shownTitle(title, snapshot.manifest.appId)
  } catch {
    return titleKey
  }
}
