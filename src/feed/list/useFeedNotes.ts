import { useEffect, useMemo, useRef, useState } from 'react'
import { type LegacyNote, toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import type { Note } from '../../contracts/notes/note.ts'
import type { NoteListKey } from '../../stores/frame/noteListPaths.ts'
import { listedTag } from '../../stores/tags/listedTag.ts'
import { mostReloaded } from '../../transport/longLists.ts'
import { type NoteListQuery, withListDefaults } from '../../transport/notes/noteListQuery.ts'
import { rememberList } from '../../transport/notes/notePrefetch.ts'
import { useInfiniteNoteList } from '../../transport/notes/useNoteLists.ts'
import { pageUser } from '../../transport/session/deviceOwner.ts'

/** The notes of a list as cards expect them. The list refetches whenever `refetchTrigger` changes. */
export function useFeedNotes(query: NoteListQuery, refetchTrigger: number, loadsAll: boolean) {
  const { data, ...list } = useInfiniteNoteList(query, loadsAll)
  const [toRecords] = useState(memoizeRecords)
  const notes = useMemo(() => data && toRecords(data.pages), [data, toRecords])

  const input = JSON.stringify(withListDefaults(query))
  useEffect(() => rememberList(pageUser.get(), input), [input])

  const lastTrigger = useRef(refetchTrigger)
  const { refetch } = list
  useEffect(() => {
    if (lastTrigger.current === refetchTrigger) return
    lastTrigger.current = refetchTrigger
    void refetch()
  }, [refetchTrigger, refetch])
  return { notes, isLong: (data?.pages.length ?? 0) > mostReloaded, ...list }
}

/** Selects the notes of a list. */
export function feedQuery(list: NoteListKey, address: URLSearchParams): NoteListQuery {
  if (list === 'notes') return { type: 'NOTE' }
  if (list === 'archived') return { archived: true }
  if (list === 'trash') return { trashed: true }
  const tagPath = listedTag(list, address)
  if (tagPath) return { tagPath }
  return list === 'all' ? {} : { type: 'QUENZ' }
}

/**
 * Caches `toLegacyNote` per note, so that unchanged cards do not re-render. Not in a WeakMap: garbage collection of one
 * with ten thousand entries blocks the main thread for up to three frames.
 */
function memoizeRecords() {
  const cache = new Map<string, { note: Note; record: LegacyNote }>()
  function toRecord(note: Note): LegacyNote {
    const cached = cache.get(note.id)
    if (cached?.note === note) return cached.record
    const record = toLegacyNote(note)
    cache.set(note.id, { note, record })
    return record
  }
  // Cached by page too: pages load during scrolling, with hundreds of notes before them.
  let cachedPages: { items: Note[]; records: LegacyNote[] }[] = []
  return (pages: readonly { items: Note[] }[]): LegacyNote[] => {
    cachedPages = pages.map(({ items }, index) => {
      const page = cachedPages[index]
      return page?.items === items ? page : { items, records: items.map(toRecord) }
    })
    const none: LegacyNote[] = []
    return none.concat(...cachedPages.map(({ records }) => records))
  }
}
