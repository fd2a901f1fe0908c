import { useTranslation } from '../../texts/useTranslation.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'

interface FoldButtonProps {
  isOpen: boolean
  onPress: () => void
}

/** Shows the rest of a folded text, or folds it again. */
export function FoldButton({ isOpen, onPress }: FoldButtonProps) {
  const { t } = useTranslation()
  return (
    <div className="note-card-fold-button">
      <button
        type="button"
        aria-expanded={isOpen}
        onClick={(event) => {
          event.stopPropagation()
          onPress()
        }}
      >
        {t(isOpen ? 'collapse' : 'show-more')}
        <IconlyFlatIcon name={isOpen ? 'chevron-up' : 'chevron-down'} width={14} />
      </button>
    </div>
  )
}
