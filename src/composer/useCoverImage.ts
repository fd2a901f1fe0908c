import { useState } from 'react'
import type { LegacyNote } from '../contracts/notes/legacyNote.ts'
import type { CoverImage } from '../editor/tools/toolbar/EditorHostContext.ts'
import { changeNote } from '../transport/notes/noteChanges.ts'
import { changeLatest } from '../transport/notes/noteMutations.ts'

/** The picture that stands for an edited note in lists. Rejects if it can't be saved. */
export function useCoverImage(note: LegacyNote | null): CoverImage | undefined {
  const [coverImageUrl, setUrl] = useState(() => coverOf(note))
  if (!note) return undefined
  return {
    coverImageUrl,
    async setCoverImage(address) {
      await changeNote(
        changeLatest,
        { id: note.id, change: (current) => ({ metadata: { ...current.metadata, coverUrl: address } }) },
        { quiet: true },
      )
      setUrl(address)
    },
  }
}

function coverOf(note: LegacyNote | null): string | null {
  const url = note?.metadata?.coverUrl
  return typeof url === 'string' ? url : null
}
