import { useCloseDialog } from '../../stores/useCloseDialog.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { LoadingEmptyState } from '../../ui/controls/loading/LoadingEmptyState.tsx'
import { HubSiteRow } from './HubSiteRow.tsx'
import { useFollowedBlogs, useFollowedSites, useUnfollowSite } from './useFollowedSites.ts'

export function FollowedSiteList() {
  const { t } = useTranslation()
  const closeDialog = useCloseDialog()
  const { data: sites = [] } = useFollowedSites()
  const { mutate: unfollow } = useUnfollowSite()
  const { blogs, unfollow: unfollowBlog } = useFollowedBlogs()
  if (sites.length + blogs.length === 0) return <NoSites text={t('no-sites-followed')} />
  return (
    <ul className="hub-sites">
      {blogs.map((blog) => (
        <HubSiteRow key={blog.id} site={blog} command="unfollow" onCommand={() => unfollowBlog(blog.id)} />
      ))}
      {sites.map((site) => (
        <HubSiteRow
          key={site.id}
          site={site}
          command="unfollow"
          onCommand={() => unfollow(site, { onSettled: closeDialog })}
        />
      ))}
    </ul>
  )
}

export const NoSites = ({ text }: { text?: string }) => (
  <LoadingEmptyState isEmpty emptyMessage={text} isAbsolute={false} className="py-8" />
)
