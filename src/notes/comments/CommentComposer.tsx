import { type RefObject, useEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { postFile } from '../../attachments/uploads/postFile.ts'
import { uploadErrorMessage } from '../../attachments/uploads/uploadErrorMessage.ts'
import { EditorIcon } from '../../editor/surface/EditorIcon.tsx'
import { EmojiPopover } from '../../editor/tools/emoji/EmojiPopover.tsx'
import { whenComposed } from '../../platform/whenComposed.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { isUnauthorized } from '../../transport/queryClient.ts'
import type { useUnsentText } from '../../transport/useUnsentText.ts'
import { AsyncButton, Button } from '../../ui/controls/buttons/Button.tsx'
import { focusEnd } from '../../ui/controls/fields/focusEnd.ts'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'

interface CommentComposerProps {
  ref: RefObject<HTMLTextAreaElement | null>
  unsent: ReturnType<typeof useUnsentText>
}

/** The browser scrolls to the words alone, and the buttons below them may be covered. */
const showWholeForm = (field: HTMLElement | null) =>
  field?.parentElement?.scrollIntoView({ block: 'nearest' })

export function focusComment(field: HTMLTextAreaElement | null) {
  focusEnd(field)
  showWholeForm(field)
}

/** A form for a comment, with pictures and emoji. */
export function CommentComposer({ ref: field, unsent }: CommentComposerProps) {
  const { text, write, send, isSending } = unsent
  const { t } = useTranslation()
  const files = useRef<HTMLInputElement>(null)
  const [isUploading, setUploading] = useState(false)
  const canSend = !isSending && !isUploading && text.trim() !== ''

  useEffect(() => {
    const listener = () => {
      const show = () => document.activeElement === field.current && showWholeForm(field.current)
      // When a phone is turned, the list moves its cards first.
      setTimeout(show, 100)
    }
    // A phone's keyboard opens after the field has got the focus.
    window.addEventListener('resize', listener)
    return () => window.removeEventListener('resize', listener)
  }, [field])

  async function addPictures(chosen: readonly File[]) {
    setUploading(true)
    const pictures = (await Promise.all(chosen.map(uploadPicture))).filter(Boolean)
    await whenComposed()
    setUploading(false)
    if (pictures.length > 0) {
      keepCaret(() => write((text) => [text, ...pictures].filter(Boolean).join('\n\n')))
    }
  }

  return (
    <div className="comment-composer">
      <textarea
        ref={field}
        rows={3}
        aria-label={t('comment')}
        placeholder={t('comment')}
        {...unsent.field}
        onKeyDown={isUploading ? undefined : unsent.field.onKeyDown}
      />
      <div className="flex items-center gap-1">
        <Button
          size="icon"
          variant="ghost"
          aria-label={t('upload-file')}
          disabled={isUploading}
          onClick={() => files.current?.click()}
        >
          {isUploading ? <LoadingIcon size={16} /> : <Icon icon="hugeicons:image-01" width={18} />}
        </Button>
        <EmojiPopover
          control={
            <Button size="icon" variant="ghost" aria-label={t('emoji')}>
              <EditorIcon name="emoji" />
            </Button>
          }
          onSelect={({ native }) => field.current && insertAtCaret(field.current, native)}
          onClose={() => field.current?.focus()}
        />
        <AsyncButton
          size="icon"
          variant="primary"
          className="ms-auto"
          aria-label={t('send')}
          isLoading={isSending || isUploading}
          disabled={!canSend}
          onClick={() => void send()}
        >
          {!isSending && !isUploading && <Icon icon="send" width={16} />}
        </AsyncButton>
      </div>
      <input
        ref={files}
        type="file"
        accept="image/*"
        multiple
        hidden
        onChange={({ target }) => {
          if (target.files?.length) void addPictures([...target.files])
          // Otherwise the same file could not be chosen again.
          target.value = ''
        }}
      />
    </div>
  )
}

/** Browsers move the caret to the end of a changed text: people would go on behind a picture that arrives in mid-sentence. */
function keepCaret(change: () => void) {
  const field = document.activeElement
  if (!(field instanceof HTMLTextAreaElement)) return change()
  const { selectionStart, selectionEnd } = field
  flushSync(change)
  field.setSelectionRange(selectionStart, selectionEnd)
}

/** As if it were typed. */
function insertAtCaret(field: HTMLTextAreaElement, text: string) {
  field.setRangeText(text, field.selectionStart, field.selectionEnd, 'end')
  field.dispatchEvent(new Event('input', { bubbles: true }))
}

/** Returns its Markdown. The others go on without a picture that could not be uploaded. */
async function uploadPicture(file: File) {
  try {
    const { filePath } = await postFile(file)
    return filePath && `![${file.name.replaceAll(/[[\]\\]/g, '')}](${filePath})`
  } catch (error) {
    // Nothing keeps a comment's pictures until the next sign-in.
    const text = isUnauthorized(error) ? translations.t('upload-failed-retry') : uploadErrorMessage(error)
    RootStore.Get(ToastPlugin).error(text)
  }
}
