import { observer } from 'mobx-react-lite'
import { HashtagPicker } from '../controls/HashtagPicker.tsx'
import { NoteTypeToggle } from '../controls/NoteTypeToggle.tsx'
import { UploadMenu } from '../controls/UploadMenu.tsx'
import type { EditorStore } from '../EditorStore.ts'

/** What belongs to a note beside its text. */
export const ActionRow = observer(function ActionRow({ store }: { store: EditorStore }) {
  return (
    <div className="composer-actions" data-editor-app-actions>
      <NoteTypeToggle
        noteType={store.noteType}
        setNoteType={(type) => {
          store.noteType = type
        }}
      />
      <HashtagPicker store={store} />
      <UploadMenu store={store} />
    </div>
  )
})
