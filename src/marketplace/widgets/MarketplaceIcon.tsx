import { marketplaceDrawings } from '../../ui/icons/drawings/marketplaceDrawings.ts'
import { addFlatIcons } from '../../ui/icons/flatIcons.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'

addFlatIcons(marketplaceDrawings)

interface MarketplaceIconProps {
  name: keyof typeof marketplaceDrawings
  width: number
}

/** An icon that only the marketplace uses. */
export const MarketplaceIcon = (icon: MarketplaceIconProps) => <IconlyFlatIcon {...icon} />
