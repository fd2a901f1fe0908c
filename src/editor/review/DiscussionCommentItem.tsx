import { type PlateEditor, useEditorRef, usePluginOption } from 'platejs/react'
import { useEffect, useState } from 'react'
import { RootStore } from '../../stores/RootStore.ts'
import { errorMessage } from '../../stores/state/CallState.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { bodyText } from '../marks/comments/commentBody.ts'
import type { Comment, Discussion } from '../marks/comments/Discussion.ts'
import { DiscussionPlugin } from '../marks/comments/discussionPlugins.ts'
import { editComment, resolveThread } from '../writing/commenting/threadOperations.ts'
import { bodyOf, CommentField, useCommentEditor } from './CommentEditor.tsx'
import { CommentMoreDropdown } from './CommentMoreDropdown.tsx'
import { CommentText } from './CommentText.tsx'
import { DiscussionAvatar } from './DiscussionAvatar.tsx'
import { formatCommentTime } from './formatCommentTime.ts'
import { useThreadCall } from './useThreadCall.ts'
import { keepWords, waitingWords } from './waitingWords.ts'

interface DiscussionCommentItemProps {
  comment: Comment
  /** The number of comments in the thread. */
  discussionLength: number
  /** The words that the thread is about. */
  documentContent?: string
  /** The comment of the card that is being changed. */
  editingId: string | null
  index: number
  setEditingId: (id: string | null) => void
  showDocumentContent?: boolean
}

/** One comment, with what its author can do with it. */
export function DiscussionCommentItem({
  comment,
  discussionLength,
  documentContent,
  editingId,
  index,
  setEditingId,
  showDocumentContent = false,
}: DiscussionCommentItemProps) {
  const { t } = useTranslation()
  const editor = useEditorRef()
  const { users, currentUserId } = usePluginOptions()
  const discussion = usePluginOption(DiscussionPlugin, 'discussions').find(
    ({ id }) => id === comment.discussionId,
  )
  const { isRunning, run } = useThreadCall()
  const { userId, createdAt, isEdited, contentRich } = comment
  const isOwn = userId === currentUserId
  const time = formatCommentTime(createdAt)
  return (
    <article className="comment-item" data-continues={index < discussionLength - 1 || undefined}>
      <header>
        <DiscussionAvatar userId={userId} />
        <b>
          <bdi>{users[userId]?.name}</bdi>
        </b>
        <time dateTime={createdAt.toISOString()}>{time}</time>
        {isEdited && <span>({t('editor-comment-edited')})</span>}
        {isOwn && (
          <span className="comment-actions">
            {index === 0 && discussion && (
              <IconButton
                icon="tabler:check"
                tooltip="editor-comment-resolve"
                size={16}
                loading={isRunning}
                onClick={() => run(() => resolveWithUndo(editor, discussion))}
              />
            )}
            <CommentMoreDropdown comment={comment} setEditingId={setEditingId} />
          </span>
        )}
      </header>
      {showDocumentContent && documentContent && <blockquote dir="auto">{documentContent}</blockquote>}
      {editingId === comment.id ? (
        <CommentEditForm comment={comment} onClose={() => setEditingId(null)} />
      ) : (
        <CommentText body={contentRich} />
      )}
    </article>
  )
}

/** No other place lists a resolved thread, so the way back is offered again if it fails. */
async function resolveWithUndo(editor: PlateEditor, thread: Discussion) {
  const reopen = await resolveThread(editor, thread)
  const toasts = RootStore.Get(ToastPlugin)
  const offerUndo = () => {
    toasts.success(translations.t('completed'), () =>
      reopen().catch((error) => {
        toasts.error(errorMessage(error))
        offerUndo()
      }),
    )
  }
  offerUndo()
}

function usePluginOptions() {
  const users = usePluginOption(DiscussionPlugin, 'users')
  const currentUserId = usePluginOption(DiscussionPlugin, 'currentUserId')
  return { users, currentUserId }
}

function CommentEditForm({ comment, onClose }: { comment: Comment; onClose: () => void }) {
  const { t } = useTranslation()
  const noteEditor = useEditorRef()
  const form = `edit ${comment.id}`
  const editor = useCommentEditor({ id: comment.id, value: waitingWords(form) ?? comment.contentRich }, [
    form,
  ])
  const [isBlank, setBlank] = useState(false)
  const words = bodyText(comment.contentRich)
  const [ownWords, setOwnWords] = useState([words])
  const { isRunning, run } = useThreadCall()
  useEffect(() => {
    // The menu that opened the form closes first, and would take the focus back.
    const timer = setTimeout(() => editor.tf.focus({ edge: 'endEditor' }))
    return () => clearTimeout(timer)
  }, [editor])
  const close = () => {
    keepWords(form, [])
    onClose()
  }
  const save = async () => {
    if (isBlank) return
    const { children: text } = editor
    const body = bodyOf(editor)
    setOwnWords([...ownWords, bodyText(body)])
    if (!(await run(() => editComment(noteEditor, comment, body)))) return
    // What was typed meanwhile is not saved yet.
    if (editor.children === text) close()
  }
  return (
    <>
      {/* What another device has written since. Saving again replaces it. */}
      {!ownWords.includes(words) && <CommentText body={comment.contentRich} />}
      <div className="comment-edit">
        <CommentField
          editor={editor}
          aria-label={t('editor-comment-edit')}
          onTextChange={() => {
            const body = bodyOf(editor)
            keepWords(form, body)
            setBlank(!bodyText(body).trim())
          }}
          onSubmit={save}
          onCancel={close}
        />
        <IconButton icon="tabler:x" tooltip="cancel" size={16} onClick={close} />
        <IconButton
          icon="tabler:check"
          tooltip="save"
          size={16}
          loading={isRunning}
          disabled={isBlank}
          onClick={save}
        />
      </div>
    </>
  )
}
