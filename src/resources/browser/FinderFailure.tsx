import './finder.css'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'

interface FinderFailureProps {
  isLoading: boolean
  onRetry: () => void
}

/** Shown in place of files that failed to load: an empty folder would look as if they were lost. */
export function FinderFailure({ isLoading, onRetry }: FinderFailureProps) {
  const { t } = useTranslation()
  return (
    <div className="finder-empty">
      <Icon icon="tabler:cloud-off" width={44} />
      <p role="alert" className="font-semibold">
        {t('files-not-loaded')}
      </p>
      <Button isLoading={isLoading} onClick={onRetry}>
        {t('retry')}
      </Button>
    </div>
  )
}
