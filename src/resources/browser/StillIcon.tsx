import { resolveIconAsset } from '../../ui/icons/chooseIcon.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'

interface StillIconProps {
  /** An id from any icon collection. */
  icon: string
  /** In pixels. */
  width: number
}

/** An icon without animation, whose setup would take longer than the rest of a tile or menu row. */
export const StillIcon = ({ icon, width }: StillIconProps) => (
  <IconlyFlatIcon name={resolveIconAsset(icon)?.asset ?? 'info'} sourceIcon={icon} width={width} />
)
