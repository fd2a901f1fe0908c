import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'

/** Stands for what the marketplace could not load. */
export function LoadFailure({ onRetry }: { onRetry: () => void }) {
  const { t } = useTranslation()
  return (
    <div role="alert" className="marketplace-notice">
      <p>{t('marketplace-load-error')}</p>
      <Button onClick={onRetry}>{t('retry')}</Button>
    </div>
  )
}
