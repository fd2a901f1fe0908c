import { useEffect, useEffectEvent, useState } from 'react'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { sleep } from '../../platform/sleep.ts'
import { LegacyApi } from '../../stores/legacyApi/LegacyApi.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { event } from '../../transport/event.ts'
import { inTurn } from '../../transport/notes/inTurn.ts'

/** Milliseconds after which the last copy can be saved: a lost connection does not always cause an error. */
const timeout = 4000

interface FreshNote {
  note: LegacyNote
  /** Changes with the note, for an editor that must then mount again. */
  revision: number
  isLoading: boolean
  /** False also after loading, if the service did not answer. */
  isLatest: boolean
}

/**
 * Loads the latest version of a note when it is opened, and again when editing begins: saving a stale copy would
 * overwrite changes from other devices. Also makes it the selected note.
 */
export function useFreshNote(copy: LegacyNote, isEditing = true): FreshNote {
  const [loaded, setLoaded] = useState({ note: copy, revision: 0, isLatest: false })
  const [loadedFor, setLoadedFor] = useState<boolean>()
  const { id } = copy
  const show = useEffectEvent((latest: LegacyNote | undefined) => {
    const isNewer = latest !== undefined && !isSame(latest, loaded.note)
    // The next editor must find what was typed meanwhile, as a draft.
    if (isNewer) event.emit('editor:flush')
    const newer = isNewer && { note: latest, revision: loaded.revision + 1 }
    setLoaded({ ...loaded, ...newer, isLatest: latest !== undefined })
  })
  useEffect(() => {
    let isMounted = true
    const request = inTurn(id, () => LegacyApi.notes.detail.mutate({ id })).catch(() => undefined)
    Promise.race([request, sleep(timeout)]).then((latest) => {
      if (!isMounted) return
      show(latest)
      setLoadedFor(isEditing)
    })
    return () => {
      isMounted = false
    }
  }, [id, isEditing])

  const { note } = loaded
  useEffect(() => {
    RootStore.Get(QuenzoStore).curSelectedNote = structuredClone(note)
  }, [note])
  return { ...loaded, isLoading: loadedFor !== isEditing }
}

/** A note that is being saved shows its new text, but still has its old version. */
const isSame = (one: LegacyNote, other: LegacyNote) =>
  one.version === other.version && one.content === other.content
