import './appFailure.css'
import { useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { Button } from '../../ui/controls/buttons/Button.tsx'

interface AppFailureProps {
  /** What has happened, if more is known than that something failed. */
  text?: string
  /** The list of Apps is asked for anew in any case. */
  onRetry?: () => void
}

/** Shown in place of an App that could not open, or has ended by itself. */
export function AppFailure({ text, onRetry }: AppFailureProps) {
  const { t } = useTranslation()
  const client = useQueryClient()
  const apps = useApi().appContribution.pathFilter()

  function retry() {
    // The App may have moved to another release meanwhile.
    void client.invalidateQueries(apps)
    onRetry?.()
  }

  return (
    <div className="app-failure">
      <p role="alert">{window.isSecureContext ? (text ?? t('operation-failed')) : t('app-needs-https')}</p>
      <Button onClick={retry}>{t('retry')}</Button>
    </div>
  )
}
