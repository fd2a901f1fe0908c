import { useEffect, useState } from 'react'
import type { LegacyNote } from '../../contracts/legacyNote.ts'
import { later } from '../../platform/later.ts'
import { LegacyApi } from '../../stores/legacyApi/LegacyApi.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'

/** Milliseconds after which people may go on with the copy: a lost connection does not always say so. */
const patience = 4000

/**
 * A note as the service has it now, for whoever is about to edit it: the copy on a card may be older, and saving that
 * would undo what was written elsewhere. The note is the selected one as soon as it is here, which editors rely on.
 */
export function useFreshNote(copy: LegacyNote): LegacyNote | undefined {
  const [note, setNote] = useState<LegacyNote>()
  const { id } = copy
  // biome-ignore lint/correctness/useExhaustiveDependencies: a card that is drawn anew is no reason to read again
  useEffect(() => {
    let isShown = true
    const read = LegacyApi.notes.detail.mutate({ id }).catch(() => undefined)
    Promise.race([read, later(patience)]).then((fresh = copy) => {
      if (!isShown) return
      RootStore.Get(QuenzoStore).curSelectedNote = structuredClone(fresh)
      setNote(fresh)
    })
    return () => {
      isShown = false
    }
  }, [id])
  return note
}
