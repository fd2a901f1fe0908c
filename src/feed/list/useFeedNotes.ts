import { useEffect, useMemo, useRef, useState } from 'react'
import { type LegacyNote, toLegacyNote } from '../../contracts/legacyNote.ts'
import type { Note } from '../../contracts/note.ts'
import { pageUser } from '../../transport/deviceOwner.ts'
import { rememberList } from '../../transport/notes/earlyNotes.ts'
import { type NoteListQuery, withListDefaults } from '../../transport/notes/noteListQuery.ts'
import { useInfiniteNoteList } from '../../transport/notes/useInfiniteNoteList.ts'

/**
 * Makes records of notes. One that did not change keeps its record, and its card need not be drawn again. Not in a
 * WeakMap: the browser stops for as long as three frames whenever it tidies one with ten thousand entries.
 */
function recordKeeper() {
  const known = new Map<string, { note: Note; record: LegacyNote }>()
  function recordOf(note: Note): LegacyNote {
    const last = known.get(note.id)
    if (last?.note === note) return last.record
    const record = toLegacyNote(note)
    known.set(note.id, { note, record })
    return record
  }
  // A further page comes while people scroll: the hundreds before it are not gone through again.
  let knownPages: { items: Note[]; records: LegacyNote[] }[] = []
  return (pages: readonly { items: Note[] }[]): LegacyNote[] => {
    knownPages = pages.map(({ items }, index) => {
      const page = knownPages[index]
      return page?.items === items ? page : { items, records: items.map(recordOf) }
    })
    const none: LegacyNote[] = []
    return none.concat(...knownPages.map(({ records }) => records))
  }
}

/** The notes of a list as cards know them. `asked` is raised by who wants the list to ask again. */
export function useFeedNotes(query: NoteListQuery, asked: number) {
  const { data, ...list } = useInfiniteNoteList(query)
  const [recordsOf] = useState(recordKeeper)
  const notes = useMemo(() => data && recordsOf(data.pages), [data, recordsOf])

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
