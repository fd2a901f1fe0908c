import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'

interface AppFailureProps {
  /** What has happened, if more is known than that something failed. */
  text?: string
  onRetry: () => void
}

/** Shown in place of an App that could not open, or has ended by itself. */
export function AppFailure({ text, onRetry }: AppFailureProps) {
  const { t } = useTranslation()
  return (
    <div className="app-failure">
      <p role="alert">{window.isSecureContext ? (text ?? t('operation-failed')) : t('app-needs-https')}</p>
      <Button onClick={onRetry}>{t('retry')}</Button>
    </div>
  )
}
