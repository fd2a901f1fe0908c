import { observer } from 'mobx-react-lite'
import { fieldDraft } from '../../stores/unsent/messageDrafts.ts'
import { formatDay } from '../../texts/dates/formatDay.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useUnsentText } from '../../transport/useUnsentText.ts'
import { MessageField } from '../../ui/controls/fields/MessageField.tsx'
import { LoadFailure } from '../../ui/controls/loading/LoadFailure.tsx'
import { useCreateMarketplaceComment, useUpdateMarketplaceComment } from '../insertMarketplaceComment.ts'
import { useMarketplaceComments } from '../marketplaceQueries.ts'
import { LoadMore } from '../widgets/LoadMore.tsx'

const headingId = 'marketplace-comments-heading'

/** The comments on an App. */
export function AppComments({ appId, count }: { appId: string; count: number }) {
  const { t } = useTranslation()
  const list = useMarketplaceComments(appId)
  return (
    <section aria-labelledby={headingId} className="app-comments">
      <h2 id={headingId}>
        {t('marketplace-comments')} · {count}
      </h2>
      <CommentForm appId={appId} />
      <ul>
        {list.data?.pages
          .flatMap(({ items }) => items)
          .map(({ id, authorName, createdAt, body }) => (
            <li key={id}>
              <b>{authorName}</b>
              <time dateTime={createdAt.toISOString()}>{formatDay(createdAt, 'day')}</time>
              <p dir="auto">{body}</p>
            </li>
          ))}
      </ul>
      {list.isLoadingError && <LoadFailure onRetry={list.refetch} />}
      <LoadMore list={list} />
    </section>
  )
}

const CommentForm = observer(function CommentForm({ appId }: { appId: string }) {
  const { t } = useTranslation()
  const create = useCreateMarketplaceComment()
  const update = useUpdateMarketplaceComment()
  const unsent = useUnsentText(
    fieldDraft(`comment on App ${appId}`),
    async (content, { content: firstWords }) => {
      const body = content.trim()
      // The service knows a comment whose answer was lost by its first words.
      const stored = await create.mutateAsync({ appId, body: firstWords.trim() })
      if (body !== stored.body) await update.mutateAsync({ commentId: stored.id, body })
    },
  )

  return (
    <MessageField
      unsent={unsent}
      label={t('marketplace-comment-placeholder')}
      sendLabel="marketplace-comment-send"
      rows={1}
      maxRows={4}
      maxLength={4000}
    />
  )
})
