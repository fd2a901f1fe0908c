import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/Button.tsx'

interface FeedFailureProps {
  isLoading: boolean
  onRetry: () => void
}

/** Stands in for notes that did not come: they are not gone. */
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
