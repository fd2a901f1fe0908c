import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'

/** Shown in place of an App that could not open, or has ended by itself. */
export function AppFailure({ onRetry }: { onRetry: () => void }) {
  const { t } = useTranslation()
  return (
    <div className="app-failure">
      <p role="alert">{t(window.isSecureContext ? 'operation-failed' : 'app-needs-https')}</p>
      <Button onClick={onRetry}>{t('retry')}</Button>
    </div>
  )
}
