import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import type { BlogComment } from '../../../contracts/publishing/blog.ts'
import type { PostBlog } from '../../../contracts/publishing/publicShare.ts'
import { UserAvatar } from '../../../people/UserAvatar.tsx'
import { signInPath } from '../../../platform/bootPath.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useSession } from '../../../transport/session/auth.ts'
import { AsyncButton, Button } from '../../../ui/controls/buttons/Button.tsx'
import { IconButton } from '../../../ui/controls/buttons/IconButton.tsx'
import { TimeText } from '../../../ui/controls/TimeText.tsx'
import { useLatestComments } from '../../../ui/controls/useLatestComments.tsx'
import { onDemand } from '../../../ui/onDemand.tsx'
import { usePostComments } from './usePostComments.ts'

const DeleteCommentDialog = onDemand(
  async () => (await import('./DeleteCommentDialog.tsx')).DeleteCommentDialog,
)

const commentsHash = '#comments'

interface PublicBlogCommentsProps {
  blog: PostBlog
  token: string
  password?: string
  /** Set for the owner. Called before a dialog opens. */
  onManage?: () => void
}

/** Comments on a post. Writing requires a session. */
export const PublicBlogComments = observer(function PublicBlogComments({
  blog,
  token,
  password,
  onManage,
}: PublicBlogCommentsProps) {
  const { t } = useTranslation()
  const { data: session, isPending, refetch } = useSession()
  const { comments, loadError, reload, unsent, error, remove } = usePostComments({
    slug: blog.username,
    token,
    password,
    userId: session?.user.id,
    // The link to the sign-in page then takes the form's place.
    onSessionEnd: refetch,
  })
  const [latest, earlier] = useLatestComments(comments ?? [])
  /** The ID of the comment that people are about to delete. */
  const [deleted, setDeleted] = useState<string>()
  const askToDelete = (id: string) => {
    onManage?.()
    setDeleted(id)
  }
  const { pathname, search } = window.location
  const ownName = onManage && !blog.showName ? `@${blog.username}` : session?.user.name
  return (
    <section className="post-comments" aria-label={t('comments')}>
      <h2>
        {t('comments')} <small>{comments && (comments.length || t('none'))}</small>
      </h2>
      {loadError && (
        <div role="alert" className="text-danger">
          {loadError.message} <Button onClick={reload}>{t('retry')}</Button>
        </div>
      )}
      {earlier}
      {latest.map((comment) => (
        <Comment key={comment.id} comment={comment} onDelete={() => askToDelete(comment.id)} />
      ))}
      {error && (
        <p role="alert" className="text-danger">
          {error.message}
        </p>
      )}
      {session?.user ? (
        <form
          onSubmit={(event) => {
            event.preventDefault()
            void unsent.send()
          }}
        >
          <textarea
            // biome-ignore lint/a11y/noAutofocus: who has signed in to comment was here before
            autoFocus={window.location.hash === commentsHash}
            aria-label={t('post-comment')}
            placeholder={t('write-your-thoughts')}
            rows={3}
            maxLength={2000}
            {...unsent.field}
          />
          <div>
            <p className="text-muted">{t('comment-appears-as', { name: ownName })}</p>
            <AsyncButton
              type="submit"
              variant="primary"
              isLoading={unsent.isSending}
              disabled={!unsent.text.trim()}
            >
              {t('publish')}
            </AsyncButton>
          </div>
        </form>
      ) : (
        !isPending && (
          <p className="text-muted">
            <a className="post-sign-in" href={signInPath(pathname + search + commentsHash)}>
              {t('sign-in-to-quenzo')}
            </a>{' '}
            {t('to-join-comments')}
          </p>
        )
      )}
      <DeleteCommentDialog
        isOpen={deleted !== undefined}
        onOpenChange={() => setDeleted(undefined)}
        onConfirm={() => deleted && remove.mutate(deleted)}
      />
    </section>
  )
})

interface CommentProps {
  comment: BlogComment
  onDelete: () => void
}

function Comment({ comment, onDelete }: CommentProps) {
  const { t } = useTranslation()
  const { author, content, createdAt, isByOwner, canDelete } = comment
  return (
    <article>
      <UserAvatar
        account={{ id: '', name: author.name, image: author.image || null }}
        withoutName
        size={36}
      />
      <div>
        <header>
          <strong>
            <bdi>{author.name}</bdi>
          </strong>
          {isByOwner && <span className="post-comment-owner">{t('author')}</span>}
          <TimeText time={createdAt} />
          {canDelete && (
            <IconButton icon="tabler:trash" tooltip="delete-comment" containerSize={36} onClick={onDelete} />
          )}
        </header>
        <p dir="auto" className="post-comment">
          {content}
        </p>
      </div>
    </article>
  )
}
