import './appFailure.css'
import { useQueryClient } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { Button } from '../../ui/controls/buttons/Button.tsx'

interface AppFailureProps {
  /** A specific message, if available. */
  text?: string
  /** Called on a retry, which always refetches the list of Apps too. */
  onRetry?: () => void
  /** Another way out, beside the retry. */
  children?: ReactNode
}

/** Shown instead of an App that has failed to open or has crashed. */
export function AppFailure({ text, onRetry, children }: AppFailureProps) {
  const { t } = useTranslation()
  const client = useQueryClient()
  const apps = useApi().appContribution.pathFilter()

  function retry() {
    // The App may have been updated meanwhile.
    void client.invalidateQueries(apps)
    onRetry?.()
  }

  return (
    <div className="app-failure">
      <p role="alert">{window.isSecureContext ? (text ?? t('operation-failed')) : t('app-needs-https')}</p>
      <Button onClick={retry}>{t('retry')}</Button>
      {children}
    </div>
  )
}
