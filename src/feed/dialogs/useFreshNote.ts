import { useEffect, useState } from 'react'
import type { LegacyNote } from '../../contracts/legacyNote.ts'
import { sleep } from '../../platform/sleep.ts'
import { LegacyApi } from '../../stores/legacyApi/LegacyApi.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'

/** Milliseconds after which the copy can be edited: a lost connection does not always cause an error. */
const timeout = 4000

/**
 * Loads the latest version of a note before it is edited: saving a stale copy would overwrite changes from other
 * devices. Also makes it the selected note, which editors rely on.
 */
export function useFreshNote(copy: LegacyNote): LegacyNote | undefined {
  const [note, setNote] = useState<LegacyNote>()
  const { id } = copy
  // biome-ignore lint/correctness/useExhaustiveDependencies: a re-rendered card must not trigger another request
  useEffect(() => {
    let isMounted = true
    const request = LegacyApi.notes.detail.mutate({ id }).catch(() => undefined)
    Promise.race([request, sleep(timeout)]).then((fresh = copy) => {
      if (!isMounted) return
      RootStore.Get(QuenzoStore).curSelectedNote = structuredClone(fresh)
      setNote(fresh)
    })
    return () => {
      isMounted = false
    }
  }, [id])
  return note
}
