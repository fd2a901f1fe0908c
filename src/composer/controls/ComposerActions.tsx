import { observer } from 'mobx-react-lite'
import { type MouseEvent, useEffect, useEffectEvent } from 'react'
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
    // biome-ignore lint/a11y/noStaticElementInteractions: the buttons in it are what people press
    <div className="composer-actions" data-editor-app-actions onMouseDown={stayInText}>
      <NoteTypeToggle
        noteType={store.noteType}
        setNoteType={(type) => {
          if (store.mode === 'create') newNoteDraft.chooseType(type)
          else store.noteType = type
        }}
      />
      <HashtagPicker store={store} />
      <UploadMenu store={store} />
    </div>
  )
})

/** A press leaves the focus in the text, where people go on writing. Presses in open menus bubble here too, and the search for tags needs its focus. */
function stayInText(event: MouseEvent<HTMLElement>) {
  if (event.target instanceof Node && event.currentTarget.contains(event.target)) event.preventDefault()
}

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
