import { whenComposed } from '../../platform/whenComposed.ts'
import { ifClosed, tellsClosedLate, windowId } from '../../platform/windowLock.ts'
import { windowMode } from '../../platform/windowMode.ts'
import { ownedByWindow, windowsWith } from '../../transport/session/deviceOwner.ts'
import { commonDraftWindows, separateDrafts } from './commonDrafts.ts'
import {
  addMessages,
  joinMessages,
  type MessageDraft,
  messageDrafts,
  messagesOf,
  pictureIds,
} from './messageDrafts.ts'
import { composerDraft, noteDrafts } from './noteDrafts.ts'
import { returnedNotes } from './returnedNotes.ts'
import { sentNotes } from './sentNotes.ts'

/**
 * Loads the drafts of this window, and adds what was written in those that are closed now. Await it before a form reads its
 * draft. Where it takes seconds to tell which are closed, the page doesn't wait for that. Nor does it wait beyond `late`, and
 * words come before all that may take long.
 */
export async function loadDrafts(late?: Promise<undefined>) {
  await separateDrafts(windowId)
  noteDrafts.load()
  returnedNotes.load()
  joinMessages()
  sentNotes.recoverSentNotes()
  await loadPictures(messageDrafts.list, late)
  // The small windows of the desktop application have no composer to show them, nor has a blog, where its owner edits a post.
  const { pathname } = window.location
  if (windowMode(pathname) !== 'main' || pathname.startsWith('/@')) return
  const windows = new Set([
    ...commonDraftWindows(),
    ...(['createModeNote', 'createModeAttachments', 'sentNotes', 'messageDrafts'] as const).flatMap(
      windowsWith,
    ),
  ])
  windows.delete(windowId)
  const taking = Promise.all(
    [...windows].map((id) =>
      ifClosed(id, async () => {
        await separateDrafts(id)
        await loadPictures(messagesOf(id).list)
        // They would end up in the middle of the word.
        await whenComposed()
        takeFrom(id)
      }).catch((error) => console.error('What a closed window has left was not taken over:', error)),
    ),
  )
  if (!tellsClosedLate) await taking
}

/** Hardly any visit has some, and none should wait for their code. */
async function loadPictures(drafts: readonly MessageDraft[], late?: Promise<undefined>) {
  if (pictureIds(drafts).length === 0) return
  const pictures = await import('./questionPictures.ts')
  await pictures.loadPictures(drafts, late)
}

/** Everything at once: a window that is opened again meanwhile must not find one half of its note. */
function takeFrom(window: string) {
  const { text, files } = composerDraft(window)
  const messages = messagesOf(window)
  const note = { ...text.value, attachments: files.list, references: [] }
  if (note.content || note.suggested || note.attachments.length > 0) sentNotes.returnToComposer(note)
  for (const attempt of returnedNotes.take(window)) returnedNotes.add(attempt)
  sentNotes.recoverSentNotes(window)
  if (messages.list.length > 0) addMessages(messages.list)
  // The messages last: `isTakenOver` waits for that.
  for (const storage of [text, files, messages]) storage.clear()
  // There may have been room for one copy only.
  noteDrafts.flushContentDrafts()
}

/**
 * Whether another window has taken over what this one still shows. Over plain http, a window that a phone has suspended can't tell
 * that it is open.
 */
export function isTakenOver({ key, newValue }: StorageEvent): boolean {
  const { createContentStorage: text, createAttachmentsStorage: files } = noteDrafts
  const showsAny = text.value.content !== '' || files.list.length + messageDrafts.list.length > 0
  return showsAny && newValue === null && key === ownedByWindow('messageDrafts').storageKey()
}
