import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'

interface LoadFailureProps {
  text: string
  onRetry: () => unknown
}

export function LoadFailure({ text, onRetry }: LoadFailureProps) {
  const { t } = useTranslation()
  return (
    <div role="alert" className="ai-settings-failure">
      <p>{text}</p>
      <Button onClick={() => void onRetry()}>{t('retry')}</Button>
    </div>
  )
}
