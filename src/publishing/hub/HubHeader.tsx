import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { UserAvatar } from '../../people/UserAvatar.tsx'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { DialogStore } from '../../stores/DialogStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { UserStore } from '../../stores/user/UserStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { FollowedSiteList, NoSites } from './FollowedSiteList.tsx'
import { HubSiteList } from './HubSiteList.tsx'
import { newSiteUrl } from './hubRegistry.ts'
import { useFollowedBlogs, useFollowedSites } from './useFollowedSites.ts'

export const HubHeader = observer(function HubHeader() {
  const { t } = useTranslation()
  const { data: sites } = useFollowedSites()
  const { blogs } = useFollowedBlogs()
  const size = useMediaQuery(wideScreen) ? 100 : 80
  const { host, origin } = window.location
  const open = (title: string, content: ReactNode) =>
    DialogStore.show({ size: 'lg', title: t(title), content })
  return (
    <header className="hub-header">
      <UserAvatar account={{ id: '', name: '', image: `${origin}/logo.png` }} withoutName size={size} />
      <h1>{host}</h1>
      {RootStore.Get(UserStore).isSuperAdmin && (
        <small>
          <Icon icon="tabler:crown" width={14} />
          {t('admin')}
        </small>
      )}
      <div>
        {/* Without a number: the protocol doesn't report followers. */}
        <button
          type="button"
          className="hub-count"
          onClick={() => open('follower', <NoSites text={t('followers-unknown')} />)}
        >
          {t('follower')}
        </button>
        <button type="button" className="hub-count" onClick={() => open('following', <FollowedSiteList />)}>
          {t('following')} {sites && blogs && <b>{sites.length + blogs.length}</b>}
        </button>
      </div>
      <div>
        {newSiteUrl && (
          <a
            className="button"
            data-variant="secondary"
            href={newSiteUrl}
            target="_blank"
            rel="noopener noreferrer"
          >
            {t('join-hub')}
          </a>
        )}
        <Button variant="primary" onClick={() => open('follow', <HubSiteList />)}>
          {t('follow')}
        </Button>
      </div>
    </header>
  )
})
