import './commentChip.css'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'

interface CommentCountChipProps {
  count: number
  onClick: () => void
  expanded?: boolean
}

/** Opens a note's comments. Without any there is nothing to show; its menu leads to the form. */
export function CommentCountChip({ count, onClick, expanded = false }: CommentCountChipProps) {
  const { t } = useTranslation()
  if (count === 0) return null
  return (
    <button
      type="button"
      className="comment-chip"
      aria-expanded={expanded}
      aria-label={`${t('comments')} (${count})`}
      onClick={(event) => {
        event.stopPropagation()
        onClick()
      }}
    >
      <IconlyFlatIcon name="chat" width={14} />
      {count}
    </button>
  )
}
