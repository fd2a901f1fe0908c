import { observer } from 'mobx-react-lite'
import type { PlateEditor } from 'platejs/react'
import { useEffect, useLayoutEffect, useState } from 'react'
import { type StoredAttachment, toEditorFiles } from '../../attachments/toEditorFiles.ts'
import { askWhereTo } from '../../attachments/uploads/askWhereTo.tsx'
import type { NoteType } from '../../contracts/legacyNote.ts'
import type { DraftAttachment } from '../../stores/notes/noteDrafts.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { setTagSuggestionSource } from '../elements/tags/tagSuggestions.ts'
import type { ComposerSendRequest } from './ComposerSendRequest.ts'
import { ComposerText } from './ComposerText.tsx'
import { holdBlanks, takeOverCaret } from './capture/takeOverCaret.ts'
import { createEditorAdapter } from './createEditorAdapter.ts'
import { type ComposerMode, EditorStore } from './EditorStore.ts'
import { EditorFrame } from './frame/EditorFrame.tsx'
import { addOpenEditor } from './openEditors.ts'
import type { ComposerPlace, InitialData } from './QuenzoEditorProps.ts'

export interface NoteEditorProps extends ComposerPlace {
  mode: ComposerMode
  /** The text to begin with. */
  content: string
  attachments?: readonly StoredAttachment[]
  references?: string[]
  noteId?: string
  /** Of an edited note. A new one gets the type of the list that is open. */
  noteType?: NoteType
  initialData?: InitialData
  caret?: number
  onChange: (markdown: string) => void
  onUpload: (file: DraftAttachment) => void
  onSend: (request: ComposerSendRequest) => Promise<unknown>
  onOptimisticCommit?: () => void
}

/** The editor of one note, with everything that hangs on the note. */
export const NoteEditor = observer(function NoteEditor(props: NoteEditorProps) {
  const { mode, content, attachments = [], references = [], noteId, noteType, initialData, ...rest } = props
  const { caret, onChange, onUpload, onSend, onOptimisticCommit = null, ...place } = rest
  const notes = RootStore.Get(QuenzoStore)
  const [store] = useState(() => {
    const store = new EditorStore(mode)
    return Object.assign(store, { files: toEditorFiles(attachments, content), references, noteType })
  })
  useLayoutEffect(() => {
    Object.assign(store, { onChange, onUpload, onSend, onOptimisticCommit })
  })

  const { noteTypeDefault } = notes
  useLayoutEffect(() => {
    if (mode === 'create') store.noteType = noteTypeDefault
  }, [store, mode, noteTypeDefault])

  useEffect(() => {
    notes.isCreateMode = mode === 'create'
  }, [notes, mode])

  useEffect(() => {
    setTagSuggestionSource(() => notes.tagList.value?.pathTags.map((path) => ({ key: path, text: path })))
  }, [notes])

  useEffect(() => {
    const leave = addOpenEditor(store)
    return () => {
      leave()
      store.editorAdapter = null
    }
  }, [store])

  useEffect(() => {
    if (mode === 'edit') return
    return notes.takeReturned(({ attachments, ...note }) =>
      store.takeBack({ ...note, files: toEditorFiles(attachments, note.content) }),
    )
  }, [store, mode, notes])

  const begin = (editor: PlateEditor) => {
    store.editorAdapter = createEditorAdapter(editor, content)
    if (caret !== undefined) takeOverCaret(editor, content, caret)
    if (initialData?.text) store.insertMarkdown(initialData.text)
    if (initialData?.file) store.uploadFiles([initialData.file])
  }

  const { readOnly = false, autoFocus } = place
  return (
    <EditorFrame {...place} store={store}>
      {(shape) => (
        <ComposerText
          {...{ store, shape, noteId, readOnly, autoFocus }}
          content={caret === undefined ? content : holdBlanks(content)}
          onEditorReady={begin}
          onPasteFiles={(files) => askWhereTo(files, store)}
        />
      )}
    </EditorFrame>
  )
})
