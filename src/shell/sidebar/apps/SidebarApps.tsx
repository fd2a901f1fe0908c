import type { RefObject } from 'react'
import type { AppContribution } from '../../../contracts/apps/appContribution.ts'
import type { RememberedSidebar } from '../../../stores/frame/sidebarOrder.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { AppCenterMenu } from './AppCenterMenu.tsx'
import { usePrefetchOnApproach, usePrefetchWhenIdle } from './prefetchApps.ts'
import { useRememberApps } from './useRememberApps.ts'

interface AnsweredApps {
  list: RefObject<HTMLElement | null>
  /** The user's Apps by key. */
  apps: ReadonlyMap<string, AppContribution>
  /** The keys of the entries that stand in the list. */
  listed: readonly string[]
}

interface SidebarAppsProps extends Omit<AnsweredApps, 'apps'> {
  /** Undefined until the service has answered. */
  apps?: AnsweredApps['apps']
  /** The keys of the others. */
  center: readonly string[]
  remembered: RememberedSidebar['apps']
  /** Moves an App back to the list. Undefined until the service has answered. */
  onRestore?: (key: string) => void
  onItemClick?: () => void
}

/** The App Center, and what the sidebar does with the Apps that the service has named. */
export function SidebarApps({ list, apps, listed, center, remembered, ...menu }: SidebarAppsProps) {
  const items = center.flatMap((key) => {
    const app = remembered[key]
    return app ? { key, app, isDisabled: apps?.get(key)?.enabled === false } : []
  })
  return (
    <>
      {apps && <AppUpkeep list={list} apps={apps} listed={listed} />}
      {center.length > 0 && <AppCenterMenu items={items} {...menu} />}
    </>
  )
}

/** Finds out the titles of all Apps, and loads those in the list ahead. */
function AppUpkeep({ list, apps, listed }: AnsweredApps) {
  const { language } = useTranslation()
  useRememberApps(apps, language)
  usePrefetchOnApproach(list, apps, language)
  usePrefetchWhenIdle(
    listed.flatMap((key) => apps.get(key) ?? []),
    language,
  )
  return null
}
