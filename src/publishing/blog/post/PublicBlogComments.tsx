import type { BlogComment } from '../../../contracts/publishing/blog.ts'
import { UserAvatar } from '../../../people/UserAvatar.tsx'
import { signInPath } from '../../../platform/bootPath.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useSession } from '../../../transport/session/auth.ts'
import { AsyncButton } from '../../../ui/controls/buttons/Button.tsx'
import { IconButton } from '../../../ui/controls/buttons/IconButton.tsx'
import { TimeText } from '../../../ui/controls/TimeText.tsx'
import { useLatest } from '../../../ui/controls/useLatest.tsx'
import { usePostComments } from './usePostComments.ts'

interface PublicBlogCommentsProps {
  slug: string
  token: string
  password?: string
}

/** Comments on a post. Writing requires a session. */
export function PublicBlogComments({ slug, token, password }: PublicBlogCommentsProps) {
  const { t } = useTranslation()
  const { data: session, isPending } = useSession()
  const { comments, text, write, isSending, error, publish, remove } = usePostComments({
    slug,
    token,
    password,
    userId: session?.user.id,
  })
  const [latest, earlier] = useLatest(comments)
  return (
    <section className="post-comments" aria-label={t('comments')}>
      <h2>
        {t('comments')} <small>{comments.length || t('none')}</small>
      </h2>
      {earlier}
      {latest.map((comment) => (
        <Comment key={comment.id} comment={comment} onDelete={() => remove.mutate(comment.id)} />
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
            publish()
          }}
        >
          <textarea
            aria-label={t('post-comment')}
            placeholder={t('write-your-thoughts')}
            rows={3}
            maxLength={2000}
            value={text}
            onChange={({ target }) => write(target.value)}
          />
          <AsyncButton type="submit" variant="primary" isLoading={isSending} disabled={!text.trim()}>
            {t('publish')}
          </AsyncButton>
        </form>
      ) : (
        !isPending && (
          <p className="text-muted">
            <a className="post-sign-in" href={signInPath(window.location.pathname)}>
              {t('sign-in-to-quenzo')}
            </a>{' '}
            {t('to-join-comments')}
          </p>
        )
      )}
    </section>
  )
}

interface CommentProps {
  comment: BlogComment
  onDelete: () => void
}

const Comment = ({ comment: { author, content, createdAt, canDelete }, onDelete }: CommentProps) => (
  <article>
    <UserAvatar account={{ id: '', name: author.name, image: author.image || null }} withoutName size={36} />
    <div>
      <header>
        <strong>
          <bdi>{author.name}</bdi>
        </strong>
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
