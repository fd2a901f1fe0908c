import './comments.css'
import { observer } from 'mobx-react-lite'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import type { LegacyComment } from '../../stores/legacyApi/legacyComments.ts'
import { fieldDraft, type ReplyTarget } from '../../stores/unsent/messageDrafts.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useUnsentText } from '../../transport/useUnsentText.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { useLatestComments } from '../../ui/controls/useLatestComments.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { FeedFailure } from '../list/FeedFailure.tsx'
import { CommentComposer, focusComment } from './CommentComposer.tsx'
import { CommentEntry } from './CommentEntry.tsx'
import { wantedField } from './noteComments.ts'
import { useComments } from './useComments.ts'

/** Sending removes the field that has the focus, and people without a mouse would begin at the top of the page again. */
function focusIfLost(button: HTMLElement | null) {
  if (document.activeElement === document.body) button?.focus({ preventScroll: true })
}

interface CommentListProps {
  quenzoItem: LegacyNote
  onDelete?: () => void
}

/** The comments on a note, and the form for a new one. */
export const CommentList = observer(function CommentList({ quenzoItem, onDelete }: CommentListProps) {
  const { t } = useTranslation()
  const { id: noteId } = quenzoItem
  const { comments, isLoading, isError, retry, create, remove } = useComments(noteId)
  const [latest, earlier] = useLatestComments(comments ?? [], 'newest first')
  const draft = fieldDraft(`comment ${noteId}`)
  const { reply } = draft.read()
  const [hasComposer, setComposer] = useState(true)
  const field = useRef<HTMLTextAreaElement>(null)
  const unsent = useUnsentText(
    draft,
    (content, { id }) => create({ id, content, reply: draft.read().reply }),
    () => {
      const next = draft.read()
      setComposer(next.content !== '' || next.reply !== undefined)
    },
  )
  const openComposer = () => {
    flushSync(() => setComposer(true))
    focusComment(field.current)
  }
  const isFieldWanted = wantedField.get() === noteId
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
    draft.change({ reply: target })
    openComposer()
  }
  const removeComment = ({ id, content }: LegacyComment, parent?: ReplyTarget) => {
    // The service refuses answers to a comment that is gone.
    if (reply?.id === id) draft.change({ reply: undefined })
    onDelete?.()
    remove({ id, content, reply: parent })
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
            onClick={() => draft.change({ reply: undefined })}
          />
        </p>
      )}
      {hasComposer ? (
        <CommentComposer ref={field} unsent={unsent} />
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
