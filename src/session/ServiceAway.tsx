import { useTranslation } from '../texts/useTranslation.ts'
import { LoadingIcon } from '../ui/controls/loading/LoadingIcon.tsx'

/** Shown while nobody knows whether the user is signed in. */
export function ServiceAway() {
  const { t } = useTranslation()
  return (
    <main className="flex min-h-dvh flex-col items-center justify-center gap-3 bg-background p-6 text-center text-foreground">
      <LoadingIcon size={24} />
      <h1 className="text-balance font-semibold text-xl">{t('service-away')}</h1>
      <p className="max-w-80 text-pretty text-muted">{t('service-away-description')}</p>
    </main>
  )
}
