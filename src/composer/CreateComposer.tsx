import { useRef, useState } from 'react'
import { NoteType } from '../contracts/notes/legacyNote.ts'
import { notifyCompanionActivity } from '../stores/frame/companionActivity.ts'
import { currentNoteListKey, isNoteListPath, NOTE_LIST_KEYS } from '../stores/frame/noteListPaths.ts'
import { listFilter } from '../stores/notes/listFilter.ts'
import { RootStore } from '../stores/RootStore.ts'
import { online } from '../stores/state/online.ts'
import { ToastPlugin } from '../stores/toasts/Toast.ts'
import { noteDrafts } from '../stores/unsent/noteDrafts.ts'
import { returnedNotes } from '../stores/unsent/returnedNotes.ts'
import { useTranslation } from '../texts/useTranslation.ts'
import { event } from '../transport/event.ts'
import { navigate } from '../transport/navigate.ts'
import { withReason } from '../transport/withReason.ts'
import { deliverNote } from './deliverNote.ts'
import { newNoteDraft } from './drafts/newNoteDraft.ts'
import { hasVisibleText } from './hasVisibleText.ts'
import { NoteEditor } from './NoteEditor.tsx'
import { DeletedNoteNotice } from './notices/DeletedNoteNotice.tsx'
import type { QuenzoEditorProps } from './QuenzoEditorProps.ts'
import type { ComposerSendRequest } from './sendNote.ts'
import { useWhileMounted } from './useWhileMounted.ts'

/** Creates notes. The draft is stored on the device until it is sent. */
export function CreateComposer({
  onSended,
  stayOnPage = false,
  ...frameProps
}: Omit<QuenzoEditorProps, 'mode'>) {
  const { t } = useTranslation()
  const toasts = RootStore.Get(ToastPlugin)
  /** Shown before the service has responded. */
  const successToast = useRef('')
  const notifyHost = useWhileMounted(onSended)
  const [draft] = useState(() => ({
    content: newNoteDraft.read(),
    suggested: newNoteDraft.readSuggested(),
    attachments: noteDrafts.createAttachmentsStorage.list,
  }))

  const send = async (request: ComposerSendRequest) => {
    const outcome = await deliverNote(request)
    if (outcome === 'kept' && !online.value) {
      dismissSuccess()
      toasts.success(t('saved-offline'))
    }
    if (outcome === 'answered') notifyCompanionActivity()
  }

  /**
   * Before the answer, by which people may read on here, select notes or write a comment. Returns the list that they had, if it
   * is another one.
   */
  const showInList = useWhileMounted((type?: NoteType) => {
    const isOpen = isListOpen(type)
    // Offline, the other list may not have loaded.
    if (!isOpen && (stayOnPage || !online.value)) return undefined
    const { pathname, search } = window.location
    const filter = listFilter.get()
    // A filter from earlier would hide the note, which then looks lost.
    listFilter.set(null)
    if (isOpen) event.emit('note:sent')
    else openListOf(type)
    return isNoteListPath(pathname) && (filter || !isOpen)
      ? { address: pathname + search, filter }
      : undefined
  })

  function showSuccess(left: ReturnType<typeof showInList>) {
    if (!left) return toasts.success(t('create-successfully'))
    const { address, filter } = left
    const goBack = () => {
      listFilter.set(filter)
      navigate(address)
    }
    return toasts.success(
      t(filter ? 'created-without-filter' : 'create-successfully'),
      goBack,
      'back-to-list',
    )
  }

  function dismissSuccess() {
    if (successToast.current) toasts.dismiss(successToast.current)
  }

  return (
    <NoteEditor
      {...frameProps}
      mode="create"
      {...draft}
      notice={<DeletedNoteNotice />}
      onChange={(content, suggested, blankAtEnd = '') => {
        const text = hasVisibleText(content) ? content + blankAtEnd : ''
        newNoteDraft.save(text, suggested)
        returnedNotes.compareWith({ content: text, attachments: noteDrafts.createAttachmentsStorage.list })
      }}
      onUpload={(file) => noteDrafts.createAttachmentsStorage.push(file)}
      onSend={send}
      onOptimisticCommit={(type) => {
        notifyHost()
        const left = showInList(type)
        successToast.current = online.value ? showSuccess(left) : ''
      }}
      onNotSent={(error) => {
        dismissSuccess()
        toasts.error(withReason(t('note-not-sent'), error))
      }}
    />
  )
}

/** Whether the page shows the list for new notes of a type. */
const isListOpen = (type?: NoteType) =>
  type === NoteType.NOTE
    ? currentNoteListKey() === 'notes'
    : window.location.pathname === NOTE_LIST_KEYS.quenzo

function openListOf(type?: NoteType) {
  navigate(type === NoteType.NOTE ? NOTE_LIST_KEYS.notes : NOTE_LIST_KEYS.quenzo)
  event.emit('notes:reload')
}
