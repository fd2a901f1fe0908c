import { focusManager } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useState } from 'react'
import { currentDraft } from '../../composer/drafts/draftsSetAside.ts'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { sleep } from '../../platform/sleep.ts'
import { whenComposed } from '../../platform/whenComposed.ts'
import { isDialogKeptOpen } from '../../stores/DialogStore.ts'
import { legacyNotes } from '../../stores/legacyApi/legacyNotes.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { event } from '../../transport/event.ts'
import { afterChanges } from '../../transport/notes/inTurn.ts'

/** Milliseconds after which nothing waits for the latest version any more: a lost connection does not always cause an error. */
const timeout = 4000

interface FreshNote {
  note: LegacyNote
  /** Changes with what an editor shows of the note, which must then mount again. */
  revision: number
  isLoading: boolean
  /** False also after loading, if the service did not answer. */
  isLatest: boolean
}

/**
 * Loads the latest version of a note when it is opened, when editing begins, and when the window is shown again, unless it
 * has unsaved changes. Also makes it the selected note.
 */
export function useFreshNote(copy: LegacyNote, isEditing = true): FreshNote {
  const [loaded, setLoaded] = useState({ note: copy, revision: 0, isLatest: false })
  const [loadedFor, setLoadedFor] = useState<boolean>()
  const { id } = copy
  const show = useEffectEvent((latest: LegacyNote | undefined) => {
    if (!latest) return setLoaded({ ...loaded, isLatest: false })
    const isNewer = shownParts(latest) !== shownParts(loaded.note)
    setLoaded({ note: latest, revision: loaded.revision + Number(isNewer), isLatest: true })
  })
  useEffect(() => {
    let isMounted = true
    const loading = loadNote(id).then((latest) => isMounted && show(latest))
    void Promise.race([loading, sleep(timeout)]).then(() => isMounted && setLoadedFor(isEditing))
    return () => {
      isMounted = false
    }
  }, [id, isEditing])

  useEffect(
    () =>
      focusManager.subscribe(async (isShown) => {
        if (!isShown || unsentText(id) !== undefined) return
        const latest = await loadNote(id)
        if (latest) show(latest)
      }),
    [id],
  )

  const { note } = loaded
  useEffect(() => {
    RootStore.Get(QuenzoStore).curSelectedNote = structuredClone(note)
  }, [note])
  return { ...loaded, isLoading: loadedFor !== isEditing }
}

/**
 * Resolves to undefined if the service did not answer, or somebody has begun to write, draw or comment meanwhile: the next words
 * would land elsewhere in another editor. Saving compares the note once more.
 */
async function loadNote(id: string): Promise<LegacyNote | undefined> {
  const before = unsentText(id)
  const latest = await afterChanges(id, () => legacyNotes.detail.mutate({ id })).catch(() => undefined)
  // The editor reports a word once it is complete.
  await whenComposed()
  // The comments mount again with the text above them, and their field would lose the focus.
  const isCommenting = document.activeElement?.closest('.note-comments')
  // An open drawing would return to an editor that is gone.
  return unsentText(id) === before && !isDialogKeptOpen() && !isCommenting ? latest : undefined
}

function unsentText(id: string): string | undefined {
  event.emit('editor:flush')
  return currentDraft(id)?.content
}

/** Without pins and the like: an editor that mounted again during a save would stay open after it. */
const shownParts = ({ content, type, attachments, references, metadata }: LegacyNote) =>
  JSON.stringify([content, type, attachments.map(({ id }) => id), references, metadata])
