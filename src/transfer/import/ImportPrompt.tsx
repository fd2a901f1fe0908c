import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { useFeatureFlags } from '../../stores/featureFlags/FeatureFlagsProvider.tsx'
import { useOnboardingState } from '../../stores/onboarding/useOnboardingState.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { usePageNavigate } from '../../ui/controls/back/usePageNavigate.ts'
import { NoticeCard } from '../../ui/overlays/notices/NoticeCard.tsx'
import type { Notice } from '../../ui/overlays/notices/notice.ts'
import {
  dismissNotice,
  noticeHistoryChange,
  readNoticeHistory,
} from '../../ui/overlays/notices/noticeHistory.ts'
import { availableImportSources } from './importSources.ts'

const noticeId = 'import-onboarding'

/** Suggests an import on the home feed, until it is dismissed on any device. */
export function ImportPrompt() {
  const { t } = useTranslation()
  const { pathname } = useLocation()
  const navigate = usePageNavigate()
  const { config } = useApi()
  const client = useQueryClient()
  const flags = useFeatureFlags()
  const { data: tour } = useOnboardingState()
  const { data: settings } = useQuery(config.get.queryOptions(undefined, { staleTime: 30_000 }))
  const { mutate: save } = useMutation(
    config.set.mutationOptions({
      onSuccess: (saved) => void client.setQueryData(config.get.queryKey(), saved),
    }),
  )
  const dismissedAt = settings?.importPromptDismissedAt
  useEffect(() => {
    const showAgain = () => {
      const known = readNoticeHistory().find(({ id }) => id === noticeId)
      // The same time: it was dismissed here, and people have chosen to see it again, maybe before the settings had loaded.
      if (known?.createdAt === dismissedAt && !known?.dismissedAt)
        save({ key: 'importPromptDismissedAt', value: null })
    }
    if (!dismissedAt) return
    showAgain()
    window.addEventListener(noticeHistoryChange, showAgain)
    return () => window.removeEventListener(noticeHistoryChange, showAgain)
  }, [dismissedAt, save])

  const hasOtherSource = availableImportSources(flags).some(({ source }) => source !== 'QUENZO')
  if (pathname !== '/' || !tour?.showMascot || !settings || dismissedAt || !hasOtherSource) return null
  const notice: Notice = {
    id: noticeId,
    title: t('moving-from-another-app'),
    message: t('import-home-copy'),
    tone: 'info',
    source: 'system',
    actionLabel: t('import'),
    createdAt: 'onboarding',
  }
  return (
    <NoticeCard
      notice={notice}
      onAction={() => void navigate('/settings?tab=import')}
      onDismiss={() => {
        const time = new Date().toISOString()
        dismissNotice({ ...notice, createdAt: time })
        save({ key: 'importPromptDismissedAt', value: time })
      }}
    />
  )
}
