import { ifClosed, isReopened, windowId } from '../../platform/windowLock.ts'
import { windowMode } from '../../platform/windowMode.ts'
import { windowsWith } from '../../transport/session/deviceOwner.ts'
import { commonDraftWindows, separateDrafts } from './commonDrafts.ts'
import { addMessages, joinMessages, messagesOf } from './messageDrafts.ts'
import { composerDraft, noteDrafts } from './noteDrafts.ts'
import { returnedNotes } from './returnedNotes.ts'
import { sentNotes } from './sentNotes.ts'

/**
 * Loads the drafts of this window, and adds what was written in those that are closed now. Await it before a form reads its
 * draft. After a reload, it takes seconds to tell which are closed, and the page doesn't wait for that.
 */
export async function loadDrafts() {
  separateDrafts(windowId)
  noteDrafts.load()
  returnedNotes.load()
  joinMessages()
  // Nobody writes notes there.
  if (windowMode(window.location.pathname) !== 'main') return
  const windows = new Set([
    ...commonDraftWindows(),
    ...(['createModeNote', 'createModeAttachments', 'messageDrafts'] as const).flatMap(windowsWith),
  ])
  windows.delete(windowId)
  const taking = Promise.all([...windows].map((id) => ifClosed(id, () => takeFrom(id))))
  if (!isReopened) await taking
}

/** Everything at once: a window that is opened again meanwhile must not find one half of its note. */
function takeFrom(window: string) {
  separateDrafts(window)
  const { text, files } = composerDraft(window)
  const messages = messagesOf(window)
  const note = { content: text.value.content, attachments: files.list, references: [] }
  const left = messages.list
  // There may be room for one copy only.
  for (const storage of [text, files, messages]) storage.clear()
  if (note.content || note.attachments.length > 0) sentNotes.returnToComposer(note)
  for (const attempt of returnedNotes.take(window)) returnedNotes.add(attempt)
  if (left.length > 0) addMessages(left)
}
