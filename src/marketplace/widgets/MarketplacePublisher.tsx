import type { MarketplaceApp } from '../../contracts/apps/marketplace/marketplace.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { ControlTooltip } from '../../ui/controls/floating/ControlTooltip.tsx'
import { MarketplaceIcon } from './MarketplaceIcon.tsx'

type MarketplacePublisherProps = Pick<MarketplaceApp, 'publisher' | 'version'>

/** An App's publisher and version. */
export const MarketplacePublisher = ({ publisher, version }: MarketplacePublisherProps) => (
  <span className="app-publisher">
    <bdi className="truncate">{publisher.displayName}</bdi>
    {publisher.official && <OfficialBadge />}
    <span aria-hidden="true">·</span>
    <span className="flex-none" title={`v${version}`}>
      v{version.replace(/-local\..*$/, '')}
    </span>
  </span>
)

function OfficialBadge() {
  const text = useTranslation().t('marketplace-official-developer')
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard opens its tooltip
    <span className="official-badge" role="img" aria-label={text} tabIndex={0}>
      <MarketplaceIcon name="verified" width={16} />
      <ControlTooltip side="top" delay={250}>
        {text}
      </ControlTooltip>
    </span>
  )
}
