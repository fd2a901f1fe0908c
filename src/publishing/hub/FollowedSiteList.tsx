import { useCloseDialog } from '../../stores/useCloseDialog.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { LoadFailure } from '../../ui/controls/loading/LoadFailure.tsx'
import { LoadingEmptyState } from '../../ui/controls/loading/LoadingEmptyState.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { HubSiteRow } from './HubSiteRow.tsx'
import { useFollowedBlogs, useFollowedSites, useUnfollowSite } from './useFollowedSites.ts'

export function FollowedSiteList() {
  const { t } = useTranslation()
  const closeDialog = useCloseDialog()
  const { data: sites, ...list } = useFollowedSites()
  const { mutate: unfollow } = useUnfollowSite()
  const { blogs, unfollow: unfollowBlog, ...blogList } = useFollowedBlogs()
  if (list.isLoadingError || blogList.isLoadingError) {
    return <LoadFailure onRetry={() => Promise.all([list.refetch(), blogList.refetch()])} />
  }
  if (!sites || !blogs) return <LoadingIcon size={28} className="my-12 w-full" />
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
