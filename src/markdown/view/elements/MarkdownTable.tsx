import { type ReactNode, useState } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Pagination } from './Pagination.tsx'

export interface Cell {
  content: ReactNode
  properties?: Record<string, unknown>
}

interface MarkdownTableProps {
  head: Cell[]
  rows: Cell[][]
}

const rowsPerPage = 10

export function MarkdownTable({ head, rows }: MarkdownTableProps) {
  const { t } = useTranslation()
  const [page, setPage] = useState(1)
  const isEmpty = head.length === 0 || rows.length === 0
  const columns = isEmpty ? [{ content: t('no-data') }] : head
  const shown = isEmpty
    ? [[{ content: t('no-data-available') }]]
    : rows.slice((page - 1) * rowsPerPage, page * rowsPerPage)
  return (
    <div className="table-frame">
      <table aria-label={isEmpty ? t('empty-table') : undefined}>
        <thead>
          <tr>
            {columns.map(({ content, properties }: Cell, column) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: a column is its place
              <th key={column} {...properties}>
                {content}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {shown.map((cells, row) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a row is its place
            <tr key={(page - 1) * rowsPerPage + row}>
              {cells.map(({ content, properties }: Cell, column) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: a column is its place
                <td key={column} {...properties}>
                  {content}
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
      {rows.length > rowsPerPage && (
        <Pagination page={page} pages={Math.ceil(rows.length / rowsPerPage)} onChange={setPage} />
      )}
    </div>
  )
}
