import { useTranslation } from '../../../texts/useTranslation.ts'
import { Icon } from '../../icons/Icon.tsx'
import { Button } from './Button.tsx'

interface EmptyTrashButtonProps {
  isLoading: boolean
  onClick: () => void
}

/** Deletes all that is in a trash for good. On phones it has room for its icon alone. */
export function EmptyTrashButton({ isLoading, onClick }: EmptyTrashButtonProps) {
  const { t } = useTranslation()
  return (
    <Button
      size="sm"
      className="text-danger"
      isLoading={isLoading}
      startContent={<Icon icon="tabler:trash-x" width={18} />}
      aria-label={t('empty-trash')}
      onClick={onClick}
    >
      <span className="max-sm:hidden">{t('empty-trash')}</span>
    </Button>
  )
}
