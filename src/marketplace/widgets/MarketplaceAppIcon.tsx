import { marketplaceAppCover } from '../../apps/marks/marketplaceAppMark.ts'
import { Icon } from '../../ui/icons/Icon.tsx'

interface MarketplaceAppIconProps {
  appId: string
  iconUrl?: string
  /** In pixels. */
  size?: number
}

/** An App's icon. Hidden from screen readers, as the name is beside it. */
export function MarketplaceAppIcon({ appId, iconUrl, size = 48 }: MarketplaceAppIconProps) {
  const picture = marketplaceAppCover(appId, iconUrl)
  return (
    <span aria-hidden="true" className="app-picture" style={{ width: size, height: size }}>
      {picture ? (
        <img src={picture} alt="" referrerPolicy="no-referrer" draggable={false} />
      ) : (
        <Icon icon="solar:widget-5-linear" width={size / 2} />
      )}
    </span>
  )
}
