import type { KeyboardEvent } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../icons/Icon.tsx'

interface RowHandleProps {
  label: string
  /** Moves the row by one place. */
  onStep: (by: -1 | 1) => void
}

const steps = new Map<string, -1 | 1>([
  ['ArrowUp', -1],
  ['ArrowDown', 1],
])

/** Where people take a row to put it elsewhere: with the pointer, or with the arrow keys. */
export function RowHandle({ label, onStep }: RowHandleProps) {
  const { t } = useTranslation()
  const move = (event: KeyboardEvent) => {
    const by = steps.get(event.key)
    if (!by) return
    event.preventDefault()
    onStep(by)
  }
  return (
    <button
      type="button"
      data-row-handle
      className="row-handle"
      aria-label={label}
      aria-keyshortcuts="ArrowUp ArrowDown"
      title={t('drag-to-reorder')}
      onKeyDown={move}
    >
      <Icon icon="tabler:grip-vertical" width={16} />
    </button>
  )
}
