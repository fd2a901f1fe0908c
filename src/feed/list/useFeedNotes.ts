import { useEffect, useMemo, useRef } from 'react'
import { type LegacyNote, toLegacyNote } from '../../startup/contracts/legacyNote.ts'
import type { Note } from '../../startup/contracts/note.ts'
import { pageUser } from '../../startup/stores/deviceOwner.ts'
import { rememberList } from '../../startup/transport/notes/earlyNotes.ts'
import { type NoteListQuery, withListDefaults } from '../../startup/transport/notes/noteListQuery.ts'
import { useInfiniteNoteList } from '../../startup/transport/notes/useInfiniteNoteList.ts'

/** A note that did not change keeps its record, and its card need not be drawn again. */
const records = new WeakMap<Note, LegacyNote>()

function recordOf(note: Note): LegacyNote {
  const record = records.get(note) ?? toLegacyNote(note)
  records.set(note, record)
  return record
}

/** The notes of a list as cards know them. `asked` is raised by who wants the list to ask again. */
export function useFeedNotes(query: NoteListQuery, asked: number) {
  const { data, ...list } = useInfiniteNoteList(query)
  const notes = useMemo(() => data?.pages.flatMap(({ items }) => items.map(recordOf)), [data])

  const input = JSON.stringify(withListDefaults(query))
  useEffect(() => rememberList(pageUser.get(), input), [input])

  const lastAsked = useRef(asked)
  const { refetch } = list
  useEffect(() => {
    if (lastAsked.current === asked) return
    lastAsked.current = asked
    void refetch()
  }, [asked, refetch])
  return { notes, ...list }
}
