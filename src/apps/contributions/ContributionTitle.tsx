import './contributionTitle.css'
import { useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { renameAppNotificationLabel } from '../notifications/appNotificationPreferences.ts'
import { loadRuntimeMetadata } from '../release/loadRuntimeMetadata.ts'
import { appTitleKey, readCachedAppTitle, writeCachedAppTitle } from './appTitleCache.ts'
import { loadTitle, type TitledEntry } from './contributionTitles.ts'

async function loadAppTitle(item: TitledEntry, language: string): Promise<string> {
  const title = await loadTitle(await loadRuntimeMetadata(item), item.titleKey, language)
  writeCachedAppTitle(item, language, title)
  return title
}

interface ContributionTitleProps {
  item: TitledEntry
  /** The title of a view under development. If set, nothing is loaded. */
  developmentTitle?: string
}

/** The title of an App's entry, for title bars and menus. */
export function ContributionTitle({ item, developmentTitle }: ContributionTitleProps) {
  const { language } = useTranslation()
  const { data: loaded, isError } = useQuery({
    queryKey: ['app-title', appTitleKey(item, language)],
    queryFn: () => loadAppTitle(item, language),
    initialData: () => readCachedAppTitle(item, language),
    enabled: developmentTitle === undefined,
    staleTime: Number.POSITIVE_INFINITY,
    retry: false,
  })
  const { appId, titleKey } = item
  useEffect(() => {
    if (loaded) renameAppNotificationLabel(appId, loaded)
  }, [appId, loaded])

  const title = developmentTitle ?? loaded ?? (isError ? titleKey : undefined)
  if (title !== undefined) return title
  return <span className="contribution-title-loading" role="img" aria-label={titleKey} />
}
