import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useLocation } from 'react-router'
import { useFeatureFlags } from '../../stores/featureFlags/FeatureFlagsProvider.tsx'
import { useOnboardingState } from '../../stores/onboarding/useOnboardingState.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { usePageNavigate } from '../../ui/controls/back/usePageNavigate.ts'
import { NoticeCard } from '../../ui/overlays/notices/NoticeCard.tsx'
import { availableImportSources } from './importSources.ts'

/** Suggests an import above the home feed, until it is dismissed on any device. */
export function ImportPrompt() {
  const { t } = useTranslation()
  const { pathname } = useLocation()
  const navigate = usePageNavigate()
  const { config } = useApi()
  const client = useQueryClient()
  const flags = useFeatureFlags()
  const { data: tour } = useOnboardingState()
  const { data: settings } = useQuery(config.get.queryOptions(undefined, { staleTime: 30_000 }))
  const dismissal = useMutation(
    config.set.mutationOptions({
      onSuccess: (saved) => void client.setQueryData(config.get.queryKey(), saved),
    }),
  )

  const hasOtherSource = availableImportSources(flags).some(({ source }) => source !== 'QUENZO')
  const isWanted =
    pathname === '/' && tour?.showMascot && settings && !settings.importPromptDismissedAt && hasOtherSource
  if (!isWanted) return null
  return (
    <NoticeCard
      notice={{
        id: 'import-onboarding',
        title: t('moving-from-another-app'),
        message: t('import-home-copy'),
        tone: 'info',
        source: 'system',
        actionLabel: t('import'),
        createdAt: 'onboarding',
      }}
      onAction={() => void navigate('/settings?tab=import')}
      onDismiss={() => dismissal.mutate({ key: 'importPromptDismissedAt', value: new Date().toISOString() })}
    />
  )
}
