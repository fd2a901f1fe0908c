import { resolveIconAsset } from '../../ui/icons/chooseIcon.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'

interface StillIconProps {
  /** An id from any icon collection. */
  icon: string
  /** In pixels. */
  width: number
}

/** An icon without its animation, which takes longer to set up than all else in a tile or a row of a menu. */
export const StillIcon = ({ icon, width }: StillIconProps) => (
  <IconlyFlatIcon name={resolveIconAsset(icon)?.asset ?? 'info'} sourceIcon={icon} width={width} />
)
