import { useState } from 'react'
import type { LegacyNote } from '../contracts/notes/legacyNote.ts'
import type { CoverImage } from '../editor/tools/toolbar/EditorHostContext.ts'
import { useNoteMutations } from '../transport/notes/noteMutations.ts'

/** The picture that stands for an edited note in lists. Rejects if it can't be saved. */
export function useCoverImage(note: LegacyNote | null): CoverImage | undefined {
  const { update } = useNoteMutations({ quiet: true })
  const [coverImageUrl, setUrl] = useState(() => coverOf(note))
  if (!note) return undefined
  return {
    coverImageUrl,
    async setCoverImage(address) {
      const metadata = { ...note.metadata, coverUrl: address }
      const { version } = await update.mutateAsync({ id: note.id, baseVersion: note.version, metadata })
      // The composer's own copy: saving the text must not undo the change.
      Object.assign(note, { metadata, version })
      setUrl(address)
    },
  }
}

function coverOf(note: LegacyNote | null): string | null {
  const url = note?.metadata?.coverUrl
  return typeof url === 'string' ? url : null
}
