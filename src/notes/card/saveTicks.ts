import { notifyManager } from '@tanstack/react-query'
import { reaction } from 'mobx'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { rebaseTicks } from '../../markdown/tasks/rebaseTicks.ts'
import { createUnloadSwitch } from '../../platform/askBeforeUnload.ts'
import { keepTrying } from '../../platform/keepTrying.ts'
import { ifClosed, windowId } from '../../platform/windowLock.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { StorageListState } from '../../stores/state/StorageListState.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import type { OfflineNote } from '../../stores/unsent/offlineNote.ts'
import { translations } from '../../texts/translations.ts'
import { errorCode } from '../../transport/errorCode.ts'
import { changeNote, editText } from '../../transport/notes/noteChanges.ts'
import { isUnauthorized } from '../../transport/queryClient.ts'
import { owned } from '../../transport/session/deviceOwner.ts'
import { withReason } from '../../transport/withReason.ts'
import { currentText, unsavedTexts } from './unsavedTexts.ts'

type TickedNote = Pick<LegacyNote, 'id' | 'content' | 'isOffline'>

/** The text of a note before and after a tick. */
type Tick = [before: string, ticked: string]

/** By note id, ticks whose request has not read the note yet. */
const waiting = new Map<string, Tick[]>()

/** Those that no request can have sent yet. */
const unsent = new WeakSet<Tick>()

/**
 * Those that the service has not confirmed: with weak reception, people close the page long before it answers. Each window has
 * its own of a note.
 */
const stored = new StorageListState<{ id: string; noteId?: string; ticks: Tick[] }>({
  ...owned('unsavedTicks'),
  example: { id: '', ticks: [] },
})

// A full device stores none of them.
reaction(() => stored.isRefused && stored.list.length > 0, createUnloadSwitch())

/**
 * Shows ticked tasks optimistically and saves them, as soon as there is a connection. Each request takes along what is ticked
 * until it has read the note, and has its turn from the first tick on: a text that is saved next must find all of them.
 */
export async function changeTicks(note: TickedNote, ticked: string, before = currentText(note)) {
  const { id, isOffline } = note
  if (isOffline) return tickOfflineNote(id, ticked)
  unsavedTexts.set(id, ticked)
  const others = waiting.get(id)
  const last = others?.at(-1)
  // As one: the copies of a long list would soon fill the device.
  if (last?.[1] === before && unsent.has(last)) {
    last[1] = ticked
    return store(id, [...storedTicks(id).slice(0, -1), last])
  }
  const tick: Tick = [before, ticked]
  unsent.add(tick)
  store(id, [...storedTicks(id), tick])
  if (!others) return saveTicks(id, [tick])
  others.push(tick)
}

/** The service may have the former text of a note that waits for a connection: it is found by that. */
function tickOfflineNote(noteId: string, content: string) {
  const { offlineNoteStorage } = RootStore.Get(QuenzoStore)
  const tick = (note: OfflineNote): OfflineNote => {
    const { serviceId, attempts = [], attachments, wasSent = true } = note
    const sent = serviceId && wasSent ? [{ id: serviceId, content: note.content, attachments }] : []
    return { ...note, content, attempts: [...attempts, ...sent], wasSent: false }
  }
  offlineNoteStorage.save(
    offlineNoteStorage.list.map((note) => (String(note.id) === noteId ? tick(note) : note)),
  )
  unsavedTexts.delete(noteId)
}

/** For a click on a task that was partly done: another one would clear all of it. What has changed since stays. */
export function offerUndo(note: TickedNote, [before, ticked]: Tick) {
  const findOffline = () =>
    RootStore.Get(QuenzoStore).offlineNoteStorage.list.find((one) => String(one.id) === note.id)
  const serviceId = findOffline()?.serviceId
  RootStore.Get(ToastPlugin).success(translations.t('completed'), () => {
    const offline = findOffline()
    // An uploaded note has another id.
    const current = serviceId && !offline ? { id: serviceId, content: ticked } : note
    const now = unsavedTexts.get(current.id) ?? offline?.content ?? ticked
    return changeTicks(current, rebaseTicks(ticked, before, now), now)
  })
}

/**
 * Saves what was ticked in pages that were closed before they had a connection. Open windows save their own: what people take
 * back there would be ticked again.
 */
export function saveStoredTicks() {
  stored.refresh()
  for (const { id, noteId = id } of stored.list) {
    const window = id.slice(noteId.length + 1)
    if (!window || window === windowId) tickAgain(id)
    else void ifClosed(window, () => tickAgain(id))
  }
}

function tickAgain(storedId: string) {
  stored.refresh()
  const entry = stored.list.find(({ id }) => id === storedId)
  if (!entry) return
  stored.save(stored.list.filter((other) => other !== entry))
  const { noteId: id = storedId, ticks } = entry
  for (const [before, ticked] of ticks) {
    // Another window may have ticked the same list.
    const now = unsavedTexts.get(id) ?? before
    void changeTicks({ id, content: before }, rebaseTicks(before, ticked, now), now)
  }
}

async function saveTicks(id: string, ticks: Tick[]) {
  let isTold = false
  await keepTrying(() =>
    sendTicks(id, ticks).catch((error) => {
      if (!isTold && !stored.isRefused) RootStore.Get(ToastPlugin).success(translations.t('saved-offline'))
      isTold = true
      throw error
    }),
  )
  // The query cache notifies cards asynchronously: without this wait, the tick would disappear for a moment.
  await new Promise<void>((resolve) => notifyManager.schedule(resolve))
  if (unsavedTexts.get(id) === ticks.at(-1)?.[1]) unsavedTexts.delete(id)
}

/** Rejects if the service did not answer. */
async function sendTicks(id: string, ticks: Tick[]) {
  waiting.set(id, ticks)
  const edit = ({ content }: { content: string }) => {
    // It reads again if another device was quicker. Newer ticks have their own request by then.
    if (waiting.get(id) === ticks) waiting.delete(id)
    for (const tick of ticks) unsent.delete(tick)
    return ticks.reduce((now, [before, ticked]) => rebaseTicks(before, ticked, now), content)
  }
  try {
    await changeNote(editText, { id, edit }, { quiet: true })
  } catch (error) {
    if (!errorCode(error)) {
      const later = waiting.get(id)
      // Others were ticked after the note was read, and have their own request: it takes these along, in their order.
      if (later && later !== ticks) return void later.unshift(...ticks)
      waiting.set(id, ticks)
      throw error
    }
    if (waiting.get(id) === ticks) waiting.delete(id)
    // The page that opens after the next sign-in sends them.
    if (isUnauthorized(error)) return
    RootStore.Get(ToastPlugin).error(withReason(translations.t('changes-not-saved'), error))
  }
  store(id, storedTicks(id).slice(ticks.length))
}

const keyOf = (noteId: string) => `${noteId} ${windowId}`

const storedTicks = (noteId: string) => stored.list.find(({ id }) => id === keyOf(noteId))?.ticks ?? []

function store(noteId: string, ticks: Tick[]) {
  const id = keyOf(noteId)
  const others = stored.list.filter((entry) => entry.id !== id)
  stored.save(ticks.length > 0 ? [...others, { id, noteId, ticks }] : others)
}
