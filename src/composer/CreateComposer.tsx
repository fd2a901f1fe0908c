import { TRPCClientError } from '@trpc/client'
import { useRef, useState } from 'react'
import { toDraftAttachment } from '../attachments/uploads/uploadedFile.ts'
import { NoteType, noteKindOf } from '../contracts/notes/legacyNote.ts'
import type { Note } from '../contracts/notes/note.ts'
import { tagPathsOf } from '../contracts/tags/hashtags/noteHashtags.ts'
import { randomUuid } from '../platform/randomUuid.ts'
import { sleep } from '../platform/sleep.ts'
import { notifyCompanionActivity } from '../stores/frame/companionActivity.ts'
import { currentNoteListKey, NOTE_LIST_KEYS } from '../stores/frame/noteListPaths.ts'
import { noteDrafts } from '../stores/notes/noteDrafts.ts'
import { QuenzoStore } from '../stores/notes/QuenzoStore.ts'
import { findArrived, hasArrived, returnedNotes } from '../stores/notes/returnedNotes.ts'
import { RootStore } from '../stores/RootStore.ts'
import { online } from '../stores/state/online.ts'
import { ToastPlugin } from '../stores/toasts/Toast.ts'
import { useTranslation } from '../texts/useTranslation.ts'
import { event } from '../transport/event.ts'
import { navigate } from '../transport/navigate.ts'
import { useNoteMutations } from '../transport/notes/noteMutations.ts'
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
  const notes = RootStore.Get(QuenzoStore)
  const { create, update } = useNoteMutations({ quiet: true })
  const toasts = RootStore.Get(ToastPlugin)
  /** Shown before the service has responded. */
  const successToast = useRef('')
  const notifyHost = useWhileMounted(onSended)
  const [draft] = useState(() => ({
    content: newNoteDraft.read(),
    attachments: noteDrafts.createAttachmentsStorage.list,
  }))

  const send = async (request: ComposerSendRequest): Promise<void> => {
    const { href } = window.location
    let note: Note | undefined
    try {
      note = await sendOrKeep(request)
    } catch (error) {
      if (!isRejection(error) && (await arrivesSoon(request))) return
      dismissSuccess()
      toasts.error(t('note-not-sent'))
      throw error
    }
    // It shows in its list. Other pages may not have loaded.
    if (!note) return
    // An earlier attempt had arrived, and that note was deleted since: under its id, this one would be in the recycle bin.
    if (note.trashed) return send({ ...request, id: randomUuid() })
    notifyCompanionActivity()
    // Don't navigate if the user has left this page.
    if (!stayOnPage && window.location.href === href) openListOf(notes.noteTypeDefault)
  }

  /** Without a connection, the note waits on the device, and the result is undefined. */
  async function sendOrKeep(request: ComposerSendRequest): Promise<Note | undefined> {
    const { id = randomUuid(), content, attempts, noteType, references, files } = request
    if (online.value) {
      try {
        const arrived = await findArrived({ id, content, attempts })
        return await (arrived ? saveInto(arrived, request) : createNote(request))
      } catch (error) {
        if (isRejection(error) || online.value) throw error
      }
    }
    const note = { content, type: noteType, references, attachments: files.map(toDraftAttachment) }
    notes.queueOfflineNote(note, { serviceId: id, attempts, tagPaths: tagPathsOf(content) })
    dismissSuccess()
    toasts.success(t('saved-offline'))
  }

  function dismissSuccess() {
    if (successToast.current) toasts.dismiss(successToast.current)
  }

  function createNote({ id, content, noteType = 0, references, files }: ComposerSendRequest) {
    const attachmentIds = idsOf(files)
    return create.mutateAsync({
      id,
      content,
      type: noteKindOf(noteType),
      references: references.length > 0 ? references : undefined,
      attachmentIds: attachmentIds.length > 0 ? attachmentIds : undefined,
    })
  }

  /** The answer to an earlier attempt was lost, and the note was changed since. */
  const saveInto = ({ id, version }: Note, { content, references, files }: ComposerSendRequest) =>
    update.mutateAsync({ id, baseVersion: version, content, references, attachmentIds: idsOf(files) })

  return (
    <NoteEditor
      {...frameProps}
      mode="create"
      content={draft.content}
      attachments={draft.attachments}
      notice={<DeletedNoteNotice />}
      onChange={(content) => {
        const isEmpty = !hasVisibleText(content)
        newNoteDraft.save(isEmpty ? '' : content)
        // What is written next is another note.
        if (isEmpty) returnedNotes.take()
      }}
      onUpload={(file) => noteDrafts.createAttachmentsStorage.push(file)}
      onSend={send}
      onOptimisticCommit={() => {
        successToast.current = online.value ? toasts.success(t('create-successfully')) : ''
        if (isListOpen(notes.noteTypeDefault)) event.emit('note:sent')
        notifyHost()
      }}
    />
  )
}

/** Whether the service rejected the note. After any other error, it may have created the note all the same. */
function isRejection(error: unknown): boolean {
  const status: unknown = error instanceof TRPCClientError ? error.data?.httpStatus : undefined
  return typeof status === 'number' && status >= 400 && status < 500
}

/** Milliseconds. Meanwhile the text is not visible. */
const arrivalTimeout = 4000

/**
 * Whether the service has the note although the response was lost, by a network error or because the page is unloading,
 * which aborts all requests first.
 */
async function arrivesSoon({ id = '', ...note }: ComposerSendRequest): Promise<boolean> {
  const arrival = hasArrived({ ...note, id }).catch(() => false)
  return (await Promise.race([arrival, sleep(arrivalTimeout)])) === true
}

const idsOf = (files: ComposerSendRequest['files']) => files.flatMap(({ attachmentId }) => attachmentId ?? [])

/** Whether the page shows the list for new notes of a type. */
const isListOpen = (type: NoteType) =>
  type === NoteType.NOTE
    ? currentNoteListKey() === 'notes'
    : window.location.pathname === NOTE_LIST_KEYS.quenzo

function openListOf(type: NoteType) {
  if (isListOpen(type)) return
  navigate(type === NoteType.NOTE ? NOTE_LIST_KEYS.notes : NOTE_LIST_KEYS.quenzo)
  RootStore.Get(QuenzoStore).forceQuery += 1
}
