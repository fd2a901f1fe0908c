/*
 * Shows a skin's own label above a heading and a description that are looked up under translation
 * keys ending in its id.
 */
import { useTranslation } from '../../../texts/useTranslation.ts'
import type { WalkSkin } from './walkSkins.ts'

export function SkinHeading({ skin: { id, label } }: { skin: WalkSkin }) {
  const { t } = useTranslation()
  return (
    <div className="walk-heading">
      <small>{label}</small>
      <h2>{t(`random-walk-heading-${id}`)}</h2>
      <p>{t(`random-walk-description-${id}`)}</p>
    </div>
  )
}
