import { useQueries } from '@tanstack/react-query'
import { useEffect } from 'react'
import { titleOrFallback, titleQuery } from '../../../apps/contributions/useContributionTitle.ts'
import { renameAppNotificationLabel } from '../../../apps/notifications/appNotificationPreferences.ts'
import type { AppContribution } from '../../../contracts/apps/appContribution.ts'
import { BaseStore } from '../../../stores/frame/BaseStore.ts'
import type { RememberedApp } from '../../../stores/frame/sidebarOrder.ts'
import { RootStore } from '../../../stores/RootStore.ts'

/** Keeps what the device remembers of the Apps up to date, with their titles: the sidebar shows nothing else. */
export function useRememberApps(apps: ReadonlyMap<string, AppContribution>, language: string) {
  const titles = useQueries({ queries: [...apps.values()].map((item) => titleQuery(item, language)) })
  const state = RootStore.Get(BaseStore).rememberedSidebar
  const entries = [...apps].flatMap(([key, item], index): [string, RememberedApp][] => {
    const { data, isPending = false } = titles[index] ?? {}
    // Its title in the former language, or nothing for a new App: better than the name of a text.
    const known = state.value.apps[key]
    if (isPending || (known && !data)) return known ? [[key, known]] : []
    const { appId, contributionId, installationId, releaseId, target, icon } = item
    const title = titleOrFallback(item, data)
    return [[key, { appId, contributionId, installationId, releaseId, target, icon, title }]]
  })
  const remembered = JSON.stringify(Object.fromEntries(entries))

  useEffect(() => {
    if (remembered === JSON.stringify(state.value.apps)) return
    const changed: Record<string, RememberedApp> = JSON.parse(remembered)
    state.save({ ...state.value, apps: changed })
    for (const { appId, title } of Object.values(changed)) renameAppNotificationLabel(appId, title)
  }, [remembered, state])
}
