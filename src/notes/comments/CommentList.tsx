import './comments.css'
import { observer } from 'mobx-react-lite'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { typedSince } from '../../platform/typedSince.ts'
import { whenComposed } from '../../platform/whenComposed.ts'
import type { ReplyTarget } from '../../stores/unsent/messageDrafts.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { attemptOf } from '../../transport/sendComment.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { useLatestComments } from '../../ui/controls/useLatestComments.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { FeedFailure } from '../list/FeedFailure.tsx'
import { CommentComposer, focusComment } from './CommentComposer.tsx'
import { CommentEntry } from './CommentEntry.tsx'
import { changeCommentDraft, commentDraft, nextCommentDraft, wantedField } from './noteComments.ts'
import { useComments } from './useComments.ts'

/** Sending removes the field that has the focus, and people without a mouse would begin at the top of the page again. */
function focusIfLost(button: HTMLElement | null) {
  if (document.activeElement === document.body) button?.focus({ preventScroll: true })
}

/** The comments on a note, and the form for a new one. */
export const CommentList = observer(function CommentList({ quenzoItem }: { quenzoItem: LegacyNote }) {
  const { t } = useTranslation()
  const { id } = quenzoItem
  const { comments, isLoading, isError, retry, send, isSending, remove } = useComments(id)
  const [latest, earlier] = useLatestComments(comments ?? [], 'newest first')
  const { content, reply } = commentDraft(id)
  const [hasComposer, setComposer] = useState(true)
  const field = useRef<HTMLTextAreaElement>(null)

  async function sendComment() {
    // The last comment may have arrived during a word, and still stand before this one.
    await whenComposed()
    const { content, reply } = commentDraft(id)
    if (!content.trim()) return
    try {
      await send()
    } catch {
      // A message has said why, and the text is still in the form.
      return
    }
    await whenComposed()
    // Somebody may have gone on writing meanwhile, also an answer.
    const later = commentDraft(id)
    const rest = typedSince(content, later.content)
    const hasGoneOn = rest !== '' || later.reply !== reply
    changeCommentDraft(id, {
      content: rest,
      reply: hasGoneOn ? later.reply : undefined,
      attempt: undefined,
    })
    const next = nextCommentDraft(id)
    setComposer(next.content !== '' || next.reply !== undefined)
  }
  const write = (text: string) =>
    changeCommentDraft(id, { content: text, attempt: attemptOf(text, commentDraft(id).attempt) })
  const openComposer = () => {
    flushSync(() => setComposer(true))
    focusComment(field.current)
  }
  const isFieldWanted = wantedField.get() === id
  const focusWanted = useEffectEvent(() => {
    if (!field.current) return setComposer(true)
    focusComment(field.current)
    wantedField.set(undefined)
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs again once the form is there
  useEffect(() => {
    if (isFieldWanted) focusWanted()
  }, [isFieldWanted, hasComposer])
  const answer = (target: ReplyTarget) => {
    changeCommentDraft(id, { reply: target })
    openComposer()
  }
  const removeComment = (commentId: string) => {
    // The service refuses answers to a comment that is gone.
    if (reply?.id === commentId) changeCommentDraft(id, { reply: undefined })
    remove(commentId)
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: clicks and double-clicks in here are not for the card
    // biome-ignore lint/a11y/useKeyWithClickEvents: as above
    <div
      className="comments"
      onClick={(event) => event.stopPropagation()}
      onDoubleClick={(event) => event.stopPropagation()}
      onContextMenu={(event) => event.stopPropagation()}
    >
      {isLoading && <LoadingIcon className="self-center" />}
      {isError && !comments && <FeedFailure isLoading={false} onRetry={() => void retry()} />}
      {comments?.length === 0 && <p className="comments-none">{t('no-comments-yet')}</p>}
      {latest.map((comment) => (
        <CommentEntry key={comment.id} comment={comment} onReply={answer} onDelete={removeComment} />
      ))}
      {earlier}
      {reply && (
        <p className="comments-reply">
          <span className="min-w-0 flex-1 truncate">{t('reply-to', { name: `@${reply.name}` })}</span>
          <IconButton
            tooltip="close"
            icon="tabler:x"
            size={14}
            containerSize={28}
            onClick={() => changeCommentDraft(id, { reply: undefined })}
          />
        </p>
      )}
      {hasComposer ? (
        <CommentComposer
          ref={field}
          content={content}
          isSending={isSending}
          onChange={write}
          onSend={() => void sendComment()}
        />
      ) : (
        <Button
          ref={focusIfLost}
          size="sm"
          className="self-start"
          startContent={<Icon icon="akar-icons:comment" width={16} />}
          onClick={openComposer}
        >
          {t('comment')}
        </Button>
      )}
    </div>
  )
})
