import { useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { renameAppNotificationLabel } from '../notifications/appNotificationPreferences.ts'
import {
  cachedContributionTitle,
  contributionTitleKey,
  resolveContributionTitle,
  type TitledEntry,
} from './contributionTitles.ts'

/** For Apps of our own whose texts can't be loaded. */
const ownTitles = new Map([
  ['cloud.quenzo.kanban', 'Quenzo Kanban'],
  ['cloud.quenzo.habits', 'Quenzo Habits'],
  ['cloud.quenzo.memory-cards', 'Quenzo Memory Cards'],
  ['cloud.quenzo.vault', 'Vault'],
  ['cloud.quenzo.mind-map', 'Quenzo Mind Map'],
  ['cloud.quenzo.pomodoro', 'Quenzo Pomodoro'],
  ['cloud.quenzo.radio', 'Quenzo Radio'],
  ['cloud.quenzo.api-playground', 'API Playground'],
])

/** The title of an App's entry in the user's language. Before it has loaded, the best that is known. */
export function useContributionTitle(entry: TitledEntry): string {
  const { i18n } = useTranslation()
  const language = i18n.resolvedLanguage ?? 'en'
  const { data: title = cachedContributionTitle(entry, language) } = useQuery({
    queryKey: ['contribution-title', contributionTitleKey(entry, language)],
    queryFn: () => resolveContributionTitle(entry, language),
    staleTime: Number.POSITIVE_INFINITY,
    retry: false,
  })
  const { appId, titleKey } = entry
  useEffect(() => {
    if (title) renameAppNotificationLabel(appId, title)
  }, [appId, title])
  return title && title !== titleKey ? title : (ownTitles.get(appId) ?? titleKey)
}
