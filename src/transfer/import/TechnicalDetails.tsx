import { useTranslation } from '../../texts/useTranslation.ts'

/** What somebody who helps would ask for. */
export function TechnicalDetails({ children }: { children: string }) {
  const { t } = useTranslation()
  return (
    <details className="import-details">
      <summary>{t('technical-details')}</summary>
      <code>{children}</code>
    </details>
  )
}
