import type { Note } from '../../../contracts/note.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useOverlayBack } from '../../../ui/controls/back/useOverlayBack.tsx'
import { Button } from '../../../ui/controls/buttons/Button.tsx'

interface RandomWalkShareCardProps {
  note: Note
  heading: string
  excerpt: string
  onClose: () => void
}

export function RandomWalkShareCard({ heading, excerpt, onClose }: RandomWalkShareCardProps) {
  const { t } = useTranslation()
  useOverlayBack(true, onClose)
  return (
    <div role="dialog" aria-modal="true" aria-label={t('save-as-image')} className="walk-share">
      <h3>{heading}</h3>
      <p>{excerpt}</p>
      <Button onClick={onClose}>{t('close')}</Button>
    </div>
  )
}
