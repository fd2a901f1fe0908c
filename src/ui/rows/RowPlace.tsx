import { useTranslation } from '../../texts/useTranslation.ts'
import type { PlacedRow } from './useRowDrag.ts'

interface RowPlaceProps {
  placed: PlacedRow | undefined
  name: string | undefined
}

/** Tells people who see no list where the keyboard has moved a row. */
export function RowPlace({ placed, name }: RowPlaceProps) {
  const { t } = useTranslation()
  return (
    <p role="status" className="sr-only">
      {placed && t('row-place', { name, place: placed.place, count: placed.count })}
    </p>
  )
}
