import type { FollowedSite } from '../../contracts/publishing/hub.ts'
import { UserAvatar } from '../../people/UserAvatar.tsx'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'

interface HubSiteRowProps {
  site: FollowedSite
  tags?: readonly string[]
  command: 'follow' | 'unfollow'
  onCommand: () => void
}

export function HubSiteRow({ site, tags = [], command, onCommand }: HubSiteRowProps) {
  const { t } = useTranslation()
  const { siteName, siteUrl, siteAvatar } = site
  return (
    <li className="hub-site">
      <UserAvatar account={{ id: '', name: siteName, image: siteAvatar }} withoutName size={35} />
      <div>
        <strong>
          <bdi>{siteName || siteUrl}</bdi>
        </strong>
        <a href={siteUrl} target="_blank" rel="noopener noreferrer">
          <bdi>{siteUrl}</bdi>
        </a>
        {tags.map((tag) => (
          <small key={tag}>
            <bdi>{tag}</bdi>
          </small>
        ))}
      </div>
      <Button onClick={onCommand}>{t(command)}</Button>
    </li>
  )
}
