import type { MouseEvent } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Button } from '../../../ui/controls/Button.tsx'
import { IconlyFlatIcon } from '../../../ui/icons/IconlyFlatIcon.tsx'

interface PaginationProps {
  /** From 1. */
  page: number
  pages: number
  onChange: (page: number) => void
}

export function Pagination({ page, pages, onChange }: PaginationProps) {
  const { t } = useTranslation()
  const turnTo = (next: number) => (event: MouseEvent) => {
    event.stopPropagation()
    onChange(next)
  }
  return (
    <nav className="pagination" aria-label={t('pages-of-table')}>
      <Button
        variant="ghost"
        size="icon"
        aria-label={t('previous-page')}
        disabled={page === 1}
        onClick={turnTo(page - 1)}
      >
        <IconlyFlatIcon name="chevron-left" width={18} />
      </Button>
      <span aria-live="polite">
        {page} / {pages}
      </span>
      <Button
        variant="ghost"
        size="icon"
        aria-label={t('next-page')}
        disabled={page === pages}
        onClick={turnTo(page + 1)}
      >
        <IconlyFlatIcon name="chevron-right" width={18} />
      </Button>
    </nav>
  )
}
