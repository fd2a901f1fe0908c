import { useTranslation } from '../../texts/useTranslation.ts'

/** Collapsed error details, for support requests. */
export function TechnicalDetails({ children }: { children: string }) {
  const { t } = useTranslation()
  return (
    <details className="import-details">
      <summary>{t('technical-details')}</summary>
      <code>{children}</code>
    </details>
  )
}
