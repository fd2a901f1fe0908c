import './sortableRows.css'
import { type ReactNode, useRef } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import type { Move } from './rowOrder.ts'
import { RowAnnouncement, RowCard, RowDrag, RowHandle } from './rowParts.tsx'
import { useRowDrag } from './useRowDrag.ts'

interface SortableRow {
  key: string
  label: string
  icon: ReactNode
  content: ReactNode
}

interface SortableRowsProps {
  rows: readonly SortableRow[]
  /** Called with the keys in the order before the move. */
  onMove: (keys: string[], move: Move) => void
}

/** Settings whose order people choose, with a handle at the end of each row. */
export function SortableRows({ rows, onMove }: SortableRowsProps) {
  const { t } = useTranslation()
  const list = useRef<HTMLUListElement>(null)
  const keys = rows.map(({ key }) => key)
  const rowOf = (key: string | undefined) => rows.find((row) => row.key === key)
  const { rowProps, step, moved, ...drag } = useRowDrag({
    siblingsOf: () => keys,
    onMove: (move) => onMove(keys, move),
  })
  return (
    <div>
      <ul ref={list} className="sortable-rows">
        {rows.map(({ key, label, content }) => (
          <li key={key} {...rowProps(key)}>
            {content}
            <RowHandle label={t('reorder-item', { name: label })} onStep={(by) => step(key, by)} />
          </li>
        ))}
      </ul>
      <RowAnnouncement moved={moved} name={rowOf(moved?.key)?.label} />
      <RowDrag
        list={list}
        keys={keys}
        activation="handle"
        card={(key) => {
          const row = rowOf(key)
          return row && <RowCard icon={row.icon} title={row.label} />
        }}
        {...drag}
      />
    </div>
  )
}
