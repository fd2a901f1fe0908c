import type { MarketplaceApp } from '../../contracts/apps/marketplace/marketplace.ts'
import { Icon } from '../../ui/icons/Icon.tsx'

/** Lower counts are hidden: they say more about the service than about the App. */
const leastInstalls = 100

interface MarketplaceStatsLineProps {
  stats: MarketplaceApp['stats']
  showComments?: boolean
}

/** An App's numbers of likes, comments and installations. */
export function MarketplaceStatsLine({ stats, showComments = true }: MarketplaceStatsLineProps) {
  const items = [
    { icon: 'solar:heart-linear', count: stats.likeCount, least: 1 },
    { icon: 'solar:chat-round-line-linear', count: showComments ? stats.commentCount : 0, least: 1 },
    { icon: 'solar:download-minimalistic-linear', count: stats.installCount, least: leastInstalls },
  ].filter(({ count, least }) => count >= least)
  if (items.length === 0) return null
  return (
    <span className="app-stats">
      {items.map(({ icon, count }) => (
        <span key={icon}>
          <Icon icon={icon} width={14} />
          {count}
        </span>
      ))}
    </span>
  )
}
