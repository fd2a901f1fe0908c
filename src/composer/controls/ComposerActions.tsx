import { observer } from 'mobx-react-lite'
import { useEffect, useEffectEvent } from 'react'
import { NoteType } from '../../contracts/notes/legacyNote.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import { newNoteDraft } from '../drafts/newNoteDraft.ts'
import type { EditorStore } from '../EditorStore.ts'
import { HashtagPicker } from './HashtagPicker.tsx'
import { UploadMenu } from './UploadMenu.tsx'

/** The note's type, tags and files. */
export const ComposerActions = observer(function ComposerActions({ store }: { store: EditorStore }) {
  return (
    <div className="composer-actions" data-editor-app-actions>
      <NoteTypeToggle
        noteType={store.noteType}
        setNoteType={(type) => {
          store.noteType = type
          if (store.mode === 'create') newNoteDraft.setType(type)
        }}
      />
      <HashtagPicker store={store} />
      <UploadMenu store={store} />
    </div>
  )
})

interface NoteTypeToggleProps {
  noteType?: NoteType
  setNoteType: (type: NoteType) => void
}

/** Toggles between a short note and a note. */
export function NoteTypeToggle({ noteType = NoteType.QUENZO, setNoteType }: NoteTypeToggleProps) {
  const correctType = useEffectEvent(() => setNoteType(NoteType.QUENZO))
  useEffect(() => {
    // Composers and the service have no to-dos.
    if (noteType === NoteType.TODO) correctType()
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
