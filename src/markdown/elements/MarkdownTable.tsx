import { type MouseEvent, type ReactNode, use, useState } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import { Printed } from './Printed.ts'

export interface Cell {
  content: ReactNode
  properties?: Record<string, unknown>
}

interface MarkdownTableProps {
  /** Empty where the page decides. */
  direction: string
  head: Cell[]
  rows: Cell[][]
}

const rowsPerPage = 10

export function MarkdownTable({ direction, head, rows }: MarkdownTableProps) {
  const { t } = useTranslation()
  const [page, setPage] = useState(1)
  const isPrinted = use(Printed)
  const isElsewhere = (row: number) => !isPrinted && Math.floor(row / rowsPerPage) !== page - 1
  const isEmpty = rows.length === 0 && !head.some(({ content }) => content)
  const columns = isEmpty ? [{ content: t('no-data') }] : head
  const body = isEmpty ? [[{ content: t('no-data-available') }]] : rows
  return (
    <div className="table-frame" dir={direction || undefined}>
      <table aria-label={isEmpty ? t('empty-table') : undefined}>
        <thead>
          <tr>
            {columns.map(({ content, properties }: Cell, column) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: columns never move
              <th key={column} {...properties}>
                {content}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {body.map((cells, row) => (
            // The page as value hides a row again that a footnote has shown on another page.
            // biome-ignore lint/suspicious/noArrayIndexKey: rows never move
            <tr key={row} data-other-page={isElsewhere(row) ? page : undefined}>
              {cells.map(({ content, properties }: Cell, column) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: columns never move
                <td key={column} {...properties}>
                  {content}
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
      {!isPrinted && rows.length > rowsPerPage && (
        <Pagination page={page} pages={Math.ceil(rows.length / rowsPerPage)} onChange={setPage} />
      )}
    </div>
  )
}

interface PaginationProps {
  /** Starts at 1. */
  page: number
  pages: number
  onChange: (page: number) => void
}

function Pagination({ page, pages, onChange }: PaginationProps) {
  const { t } = useTranslation()
  const goTo = (next: number) => (event: MouseEvent) => {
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
        onClick={goTo(page - 1)}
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
        onClick={goTo(page + 1)}
      >
        <IconlyFlatIcon name="chevron-right" width={18} />
      </Button>
    </nav>
  )
}
