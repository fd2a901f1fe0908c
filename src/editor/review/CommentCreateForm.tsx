import { type PlateEditor, useEditorRef, usePluginOption } from 'platejs/react'
import { useEffectEvent, useLayoutEffect, useState } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { classes } from '../../ui/controls/classes.ts'
import { bodyText, emptyBody } from '../marks/comments/commentBody.ts'
import { CommentPlugin, DiscussionPlugin } from '../marks/comments/discussionPlugins.ts'
import { focusAtOnce } from '../surface/renderNow.tsx'
import { addComment, removeDraft, reopenDraft } from '../writing/commenting/threadOperations.ts'
import { bodyOf, CommentField, useCommentEditor } from './CommentEditor.tsx'
import { DiscussionAvatar } from './DiscussionAvatar.tsx'
import { useThreadCall } from './useThreadCall.ts'
import { keepWords, newCommentForm, replyForm, returnWords, waitingWords } from './waitingWords.ts'

interface CommentCreateFormProps {
  autoFocus?: boolean
  className?: string
  /** The thread to answer in. Without one, a new thread begins on the marked words. */
  discussionId?: string
  /** Takes the focus as soon as the field exists. */
  focusOnMount?: boolean
}

/** What could not be sent returns to the form that is open by then, whose next letter would replace it otherwise. */
const openForms = new Map<string, PlateEditor>()

/** Writes a comment. Its words wait in the form until they are sent, also when it is closed meanwhile. */
export function CommentCreateForm({
  autoFocus = false,
  className,
  discussionId,
  focusOnMount = false,
}: CommentCreateFormProps) {
  const { t } = useTranslation()
  const noteEditor = useEditorRef()
  const noteId = usePluginOption(DiscussionPlugin, 'noteId')
  const userId = usePluginOption(DiscussionPlugin, 'currentUserId')
  const form = discussionId ? replyForm(noteId, discussionId) : newCommentForm(noteId)
  const editor = useCommentEditor({ value: waitingWords(form) }, [form])
  const [isBlank, setBlank] = useState(() => !bodyText(bodyOf(editor)).trim())
  const { isRunning, run } = useThreadCall()
  const update = () => {
    const body = bodyOf(editor)
    keepWords(form, body)
    setBlank(!bodyText(body).trim())
  }
  useLayoutEffect(() => {
    openForms.set(form, editor)
    return () => void openForms.delete(form)
  }, [form, editor])
  const takeFocus = useEffectEvent(() => {
    // Letters may have been typed while the form opened.
    showWaitingWords(editor, form)
    focusAtOnce(editor)
    return editor.api.toDOMNode(editor)?.contains(document.activeElement) === true
  })
  useLayoutEffect(() => {
    if (!focusOnMount && !autoFocus) return
    let frame = 0
    // A popover cannot take the focus before it is placed.
    const tryFocus = () => {
      if (!takeFocus()) frame = requestAnimationFrame(tryFocus)
    }
    tryFocus()
    return () => cancelAnimationFrame(frame)
  }, [focusOnMount, autoFocus])

  const submit = async () => {
    const body = bodyOf(editor)
    if (isRunning || !bodyText(body).trim()) return
    // The button can't keep it while there is nothing to send.
    focusAtOnce(editor)
    // Begins before the form is emptied, which forgets how its words were sent before.
    const sending = run(() => addComment(noteEditor, body, discussionId))
    editor.tf.setValue(emptyBody())
    update()
    // Closes the form of a new comment: what is typed before the service has responded belongs to the note.
    if (!discussionId) noteEditor.setOption(CommentPlugin, 'activeId', null)
    const { children: text } = noteEditor
    if (await sending) return
    returnWords(form, body)
    const openForm = openForms.get(form)
    if (openForm) return showWaitingWords(openForm, form)
    if (discussionId) return
    const isReading = noteEditor.api.isFocused() && noteEditor.children === text
    if (isReading && !noteEditor.getOption(CommentPlugin, 'activeId')) reopenDraft(noteEditor)
    // People who write on, here or in another field, would type into the form. Its words wait for the next one.
    else removeDraft(noteEditor)
  }
  return (
    <div className={classes('comment-form', className)}>
      <DiscussionAvatar userId={userId} />
      <CommentField
        editor={editor}
        placeholder={t('editor-comment-reply')}
        aria-label={t('comment')}
        onTextChange={update}
        onSubmit={submit}
      />
      <IconButton
        icon="tabler:arrow-up"
        tooltip="send"
        size={16}
        containerSize={28}
        classNames={{ base: 'comment-send' }}
        loading={isRunning}
        disabled={isBlank}
        onClick={submit}
      />
    </div>
  )
}

function showWaitingWords(editor: PlateEditor, form: string) {
  const words = waitingWords(form)
  if (words && bodyText(words) !== bodyText(bodyOf(editor))) editor.tf.setValue(words)
  editor.tf.select(editor.api.end([]))
}
