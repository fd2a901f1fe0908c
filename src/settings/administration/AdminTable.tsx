import type { ReactNode } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'

interface AdminTableProps {
  /** Translation keys. The last column has the buttons of a row. */
  columns: readonly string[]
  /** `<tr>` elements. */
  children: ReactNode
}

export function AdminTable({ columns, children }: AdminTableProps) {
  const { t } = useTranslation()
  return (
    <div className="admin-table">
      <table>
        <thead>
          <tr>
            {columns.map((column) => (
              <th key={column} scope="col">
                {t(column)}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>{children}</tbody>
      </table>
    </div>
  )
}
