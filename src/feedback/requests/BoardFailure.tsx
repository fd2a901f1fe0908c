import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'

/** Stands for requests that could not be loaded. */
export function BoardFailure({ onRetry }: { onRetry: () => unknown }) {
  const { t } = useTranslation()
  return (
    <div className="board-message" role="alert">
      {t('feature-request-load-error')}
      <Button onClick={() => void onRetry()}>{t('retry')}</Button>
    </div>
  )
}
