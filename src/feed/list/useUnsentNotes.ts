import { toJS } from 'mobx'
import { useMemo } from 'react'
import { type LegacyNote, noteKindOf, toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { notesOnTheirWay } from '../../stores/unsent/notesOnTheirWay.ts'
import type { OfflineNote } from '../../stores/unsent/offlineNote.ts'
import { matchesQuery, type NoteListQuery } from '../../transport/notes/noteListQuery.ts'

/**
 * The notes of a list that wait for a connection or for the uploads of their files, newest first. One that has arrived, though
 * no answer came, is among the `loaded` notes already. Call it in an observer.
 */
export function useUnsentNotes(
  query: NoteListQuery,
  loaded?: readonly Pick<LegacyNote, 'id'>[],
): LegacyNote[] {
  const { offlineNotes } = RootStore.Get(QuenzoStore)
  const onTheirWay = notesOnTheirWay.get()
  const key = JSON.stringify(query)
  // biome-ignore lint/correctness/useExhaustiveDependencies: callers pass a new query object with each render, and another list would lay out all cards again
  return useMemo(() => {
    const offline = toJS(offlineNotes)
      .filter(({ serviceId }) => !loaded?.some(({ id }) => id === serviceId))
      .map(toNote)
      .filter((note) => matchesQuery(note, query))
      .map((note) => ({ ...toLegacyNote(note), isOffline: true }))
    const leaving = onTheirWay
      .filter((note) => matchesQuery(note, query))
      .map((note) => ({ ...toLegacyNote(note), isOffline: true, isOnItsWay: true }))
    return [...leaving, ...offline].toSorted(
      (one, other) => +new Date(other.createdAt) - +new Date(one.createdAt),
    )
  }, [offlineNotes, onTheirWay, key, loaded])
}

/** As the service will have it. */
const toNote = ({ id, isArchived, isRecycle, type, tagPaths = [], ...note }: OfflineNote) => ({
  ...note,
  id: String(id),
  type: noteKindOf(type) ?? 'QUENZ',
  archived: isArchived,
  trashed: isRecycle,
  tagPaths,
  attachments: note.attachments.map(({ attachmentId, path, type, ...file }) => ({
    ...file,
    id: attachmentId ?? path,
    path,
    mime: type,
  })),
})
