import { useTranslation } from '../../texts/useTranslation.ts'
import { AsyncButton } from '../../ui/controls/buttons/Button.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { AiMotionIcon, Icon } from '../../ui/icons/Icon.tsx'
import type { WalkRangeId } from './walkRanges.ts'

// What stands in the place of the deck while there is none.

export function LoadingStage() {
  const { t } = useTranslation()
  return (
    <div className="walk-quiet" role="status">
      <LoadingIcon size={32} />
      <p>{t('walking-through-memories')}</p>
    </div>
  )
}

export function EmptyStage({ range }: { range: WalkRangeId }) {
  const { t } = useTranslation()
  const isReunion = range === 'reunion'
  return (
    <div className="walk-quiet" role="status">
      {isReunion ? (
        <Icon icon="solar:calendar-linear" width={56} />
      ) : (
        <AiMotionIcon icon="ai-motion:sparkles" width={56} />
      )}
      <h3>{t(isReunion ? 'no-card-last-year' : 'no-card-in-range')}</h3>
      <p>{t(isReunion ? 'meet-this-moment-next-year' : 'try-another-range')}</p>
    </div>
  )
}

interface FailedStageProps {
  isLoading: boolean
  onRetry: () => void
}

export function FailedStage({ isLoading, onRetry }: FailedStageProps) {
  const { t } = useTranslation()
  return (
    <div className="walk-quiet">
      <Icon icon="tabler:cloud-off" width={56} />
      <h3 role="alert">{t('notes-not-loaded')}</h3>
      <AsyncButton isLoading={isLoading} onClick={onRetry}>
        {t('retry')}
      </AsyncButton>
    </div>
  )
}
