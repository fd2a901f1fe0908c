import { useTranslation } from '../../../texts/useTranslation.ts'
import { Button } from '../buttons/Button.tsx'

interface LoadFailureProps {
  text?: string
  onRetry: () => unknown
}

/** Stands for what could not be loaded. Empty fields and lists would look erased. */
export function LoadFailure({ text, onRetry }: LoadFailureProps) {
  const { t } = useTranslation()
  return (
    <div role="alert" className="flex flex-col items-center gap-3 p-6 text-danger text-sm">
      {text ?? t('not-loaded')}
      <Button onClick={() => void onRetry()}>{t('retry')}</Button>
    </div>
  )
}
