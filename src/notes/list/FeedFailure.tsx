import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'

interface FeedFailureProps {
  isLoading: boolean
  onRetry: () => void
}

/** Shown in place of notes that failed to load: an empty list would look as if they were lost. */
export function FeedFailure({ isLoading, onRetry }: FeedFailureProps) {
  const { t } = useTranslation()
  return (
    <div className="feed-failure">
      <p role="alert">{t('notes-not-loaded')}</p>
      <Button isLoading={isLoading} onClick={onRetry}>
        {t('retry')}
      </Button>
    </div>
  )
}
