import { observer } from 'mobx-react-lite'
import { changeMessageDraft, messageDraft, sendMessageDraft } from '../../stores/unsent/messageDrafts.ts'
import { formatDay } from '../../texts/dates/formatDay.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { AsyncButton } from '../../ui/controls/buttons/Button.tsx'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { TextArea } from '../../ui/controls/fields/TextArea.tsx'
import { useCreateMarketplaceComment } from '../insertMarketplaceComment.ts'
import { useMarketplaceComments } from '../marketplaceQueries.ts'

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
      {list.hasNextPage && (
        <AsyncButton isLoading={list.isFetchingNextPage} onClick={() => void list.fetchNextPage()}>
          {t('marketplace-load-more')}
        </AsyncButton>
      )}
    </section>
  )
}

const longestComment = 4000

/** A new comment stays on the device until it is sent. */
const CommentForm = observer(function CommentForm({ appId }: { appId: string }) {
  const { t } = useTranslation()
  const field = `comment on App ${appId}`
  const { content: text } = messageDraft(field)
  const create = useCreateMarketplaceComment()

  return (
    <div className="app-comment-form">
      <TextArea
        aria-label={t('marketplace-comment-placeholder')}
        placeholder={t('marketplace-comment-placeholder')}
        rows={1}
        maxRows={4}
        maxLength={longestComment}
        value={text}
        onChange={({ target }) => changeMessageDraft(field, { content: target.value })}
      />
      <IconButton
        tooltip="marketplace-comment-send"
        icon="send"
        size={20}
        containerSize={40}
        loading={create.isPending}
        disabled={text.trim() === ''}
        onClick={() => sendMessageDraft(field, (body) => create.mutateAsync({ appId, body: body.trim() }))}
      />
    </div>
  )
})
