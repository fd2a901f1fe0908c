import type { RefObject } from 'react'
import type { AppContribution } from '../../../contracts/apps/appContribution.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { AppCenterMenu } from './AppCenterMenu.tsx'
import { usePrefetchOnApproach, usePrefetchWhenIdle } from './prefetchApps.ts'
import { useRememberApps } from './useRememberApps.ts'

interface SidebarAppsProps {
  list: RefObject<HTMLElement | null>
  /** The user's Apps by key. */
  apps: ReadonlyMap<string, AppContribution>
  /** The keys of the entries that stand in the list. */
  listed: readonly string[]
  /** The keys of the others. */
  center: readonly string[]
  /** Moves an App back to the list. */
  onRestore: (key: string) => void
  onItemClick?: () => void
}

/** The App Center. Also finds out the titles of all Apps, and loads those in the list ahead. */
export function SidebarApps({ list, apps, listed, center, ...menu }: SidebarAppsProps) {
  const { i18n } = useTranslation()
  const language = i18n.resolvedLanguage ?? 'en'
  useRememberApps(apps, language)
  usePrefetchOnApproach(list, apps, language)
  const itemsOf = (keys: readonly string[]) => keys.flatMap((key) => apps.get(key) ?? [])
  usePrefetchWhenIdle(itemsOf(listed), language)
  return center.length > 0 && <AppCenterMenu items={itemsOf(center)} {...menu} />
}
