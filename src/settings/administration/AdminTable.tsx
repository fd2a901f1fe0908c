import type { ReactNode } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'

interface AdminTableProps {
  /** For tables that are not alone under their heading. */
  label?: string
  /** Translation keys. The last column has the buttons of a row. */
  columns: readonly string[]
  /** `<tr>` elements. */
  children: ReactNode
}

export function AdminTable({ label, columns, children }: AdminTableProps) {
  const { t } = useTranslation()
  return (
    <div className="admin-table">
      <table aria-label={label}>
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
