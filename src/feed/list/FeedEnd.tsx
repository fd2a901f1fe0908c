import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/Button.tsx'
import { LoadingIcon } from '../../ui/controls/LoadingIcon.tsx'

interface FeedEndProps {
  count: number
  /** There are further notes, which load by themselves. */
  hasMore: boolean
  /** They could not be loaded. */
  hasFailed: boolean
  onRetry: () => void
}

/** What stands below the last note. */
export function FeedEnd({ count, hasMore, hasFailed, onRetry }: FeedEndProps) {
  const { t } = useTranslation()
  if (hasFailed) {
    return (
      <Button size="sm" className="feed-end" onClick={onRetry}>
        {t('retry')}
      </Button>
    )
  }
  return (
    <p className="feed-end">
      {hasMore ? <LoadingIcon /> : t('all-notes-have-been-loaded', { items: count })}
    </p>
  )
}
