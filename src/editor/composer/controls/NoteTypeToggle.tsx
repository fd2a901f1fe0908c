import { useEffect, useEffectEvent } from 'react'
import { NoteType } from '../../../contracts/legacyNote.ts'
import { IconButton } from '../../../ui/controls/IconButton.tsx'
import { IconlyFlatIcon } from '../../../ui/icons/IconlyFlatIcon.tsx'

interface NoteTypeToggleProps {
  noteType?: NoteType
  setNoteType: (type: NoteType) => void
}

/** Says whether a short note is being written or a note, and changes it. */
export function NoteTypeToggle({ noteType = NoteType.QUENZO, setNoteType }: NoteTypeToggleProps) {
  const correct = useEffectEvent(() => setNoteType(NoteType.QUENZO))
  useEffect(() => {
    // Editors write no to-dos, and the service has none.
    if (noteType === NoteType.TODO) correct()
  }, [noteType])

  const isNote = noteType === NoteType.NOTE
  return (
    <IconButton
      icon={<IconlyFlatIcon name={isNote ? 'document' : 'lightning'} width={18} />}
      containerSize={32}
      classNames={{ base: 'note-type-toggle' }}
      data-type={isNote ? 'note' : 'quenzo'}
      tooltip={isNote ? 'note' : 'quenzo'}
      onClick={() => setNoteType(isNote ? NoteType.QUENZO : NoteType.NOTE)}
    />
  )
}
