import { useQuery } from '@tanstack/react-query'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { formatNumber } from '../../texts/formatNumber.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'

/** How many comments a post has on the blog, as a link to them. */
export function PostComments({ note }: { note: LegacyNote }) {
  const { t } = useTranslation()
  const { data: blog } = useQuery(
    useApi().blog.settings.queryOptions(undefined, { retry: false, staleTime: Number.POSITIVE_INFINITY }),
  )
  return (
    <a
      className="icon-button gap-0.5"
      href={blog?.enabled ? `/@${blog.username}/n/${note.shareEncryptedUrl}#comments` : undefined}
      target="_blank"
      rel="noopener noreferrer"
      data-tooltip={t('comments-on-blog')}
    >
      <Icon icon="akar-icons:comment" width={14} />
      {formatNumber(note.postCommentCount ?? 0)} <span className="sr-only">{t('comments-on-blog')}</span>
    </a>
  )
}
