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

/** Fallback titles for first-party Apps. */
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

/** Returns the title, or a fallback until it is loaded. */
export const titleOrFallback = ({ appId, titleKey }: TitledEntry, title: string | undefined) =>
  title && title !== titleKey ? title : (ownTitles.get(appId) ?? titleKey)

export const titleQuery = (entry: TitledEntry, language: string) => ({
  queryKey: ['contribution-title', contributionTitleKey(entry, language)],
  queryFn: () => resolveContributionTitle(entry, language),
  initialData: () => cachedContributionTitle(entry, language),
  staleTime: Number.POSITIVE_INFINITY,
  retry: false,
})

/** Returns an entry's title in the user's language, or a fallback until it is loaded. */
export function useContributionTitle(entry: TitledEntry): string {
  const { language } = useTranslation()
  const { data: title } = useQuery(titleQuery(entry, language))
  const { appId } = entry
  useEffect(() => {
    if (title) renameAppNotificationLabel(appId, title)
  }, [appId, title])
  return titleOrFallback(entry, title)
}
