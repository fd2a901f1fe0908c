import { useTranslation } from '../../../texts/useTranslation.ts'
import type { WalkSkin } from './walkSkins.ts'

export function SkinHeading({ skin }: { skin: WalkSkin }) {
  const { t } = useTranslation()
  return (
    <div className="skin-heading">
      <p className="skin-label">{skin.label}</p>
      <h1>{t(`random-walk-heading-${skin.id}`)}</h1>
      <p className="skin-description">{t(`random-walk-description-${skin.id}`)}</p>
    </div>
  )
}
