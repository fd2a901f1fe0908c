import './finder.css'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'

interface FinderEndProps {
  isLoading: boolean
  /** Set after the next page has failed to load. */
  onRetry: (() => void) | undefined
}

/** Below the loaded files while there are more. */
export function FinderEnd({ isLoading, onRetry }: FinderEndProps) {
  const { t } = useTranslation()
  if (isLoading) return <p className="finder-end">{t('loading')}</p>
  return (
    onRetry && (
      <div className="finder-end">
        <span role="alert">{t('not-loaded')}</span>
        <Button size="sm" onClick={onRetry}>
          {t('retry')}
        </Button>
      </div>
    )
  )
}
