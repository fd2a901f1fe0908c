import { useTranslation } from '../../../texts/useTranslation.ts'
import { LoadingIcon } from './LoadingIcon.tsx'

/** Shown in place of a page that can't open before the service is back. */
export function ServiceAwayMessage() {
  const { t } = useTranslation()
  return (
    <div
      role="status"
      className="flex h-full flex-col items-center justify-center gap-3 p-6 text-center text-foreground"
    >
      <LoadingIcon size={24} />
      <h1 className="text-balance font-semibold text-xl">{t('service-away')}</h1>
      <p className="max-w-80 text-pretty text-muted">{t('service-away-description')}</p>
    </div>
  )
}
