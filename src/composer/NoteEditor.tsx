import { reaction } from 'mobx'
import { observer } from 'mobx-react-lite'
import type { PlateEditor } from 'platejs/react'
import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { AttachmentRender } from '../attachments/AttachmentRender.tsx'
import { ComposedNote } from '../attachments/actions/ComposedNote.ts'
import { type ComposerFile, inOrder } from '../attachments/ComposerFile.ts'
import { type StoredAttachment, toEditorFiles } from '../attachments/toEditorFiles.ts'
import { askPasteTarget } from '../attachments/uploads/askPasteTarget.tsx'
import type { NoteType } from '../contracts/notes/legacyNote.ts'
import { takeLeftWords } from '../editor/ai/chat/wish.ts'
import { setTagSuggestionSource } from '../editor/kinds/tags/tagSuggestions.ts'
import { MarkdownEditor } from '../editor/MarkdownEditor.tsx'
import { setupInlineComments } from '../editor/review/setupInlineComments.ts'
import { setUploader } from '../editor/writing/media/mediaUploads.ts'
import type { OnChange } from '../editor/writing/saving/useDebouncedChange.ts'
import { mediaQuery, touchScreen, useMediaQuery, wideScreen } from '../platform/useMediaQuery.ts'
import { QuenzoStore } from '../stores/notes/QuenzoStore.ts'
import { RootStore } from '../stores/RootStore.ts'
import { online } from '../stores/state/online.ts'
import { type DraftAttachment, markFilesInText } from '../stores/unsent/noteDrafts.ts'
import { sentNotes } from '../stores/unsent/sentNotes.ts'
import { useTranslation } from '../texts/useTranslation.ts'
import { LoadingIcon } from '../ui/controls/loading/LoadingIcon.tsx'
import type { ComposerMode } from './ComposerFiles.ts'
import { keepTrailingSpace, releaseTrailingSpace, transferCaret } from './capture/transferCaret.ts'
import { createEditorAdapter } from './createEditorAdapter.ts'
import { newNoteDraft } from './drafts/newNoteDraft.ts'
import { EditorStore } from './EditorStore.ts'
import { EditorFrame } from './frame/EditorFrame.tsx'
import type { FrameShape } from './frame/frameShape.ts'
import { StorageNotice } from './notices/StorageNotice.tsx'
import { addOpenEditor } from './openEditors.ts'
import type { ComposerFrameProps, InitialData } from './QuenzoEditorProps.ts'
import type { ComposerSendRequest } from './sendNote.ts'
import { receiveFiles } from './unfinishedFiles.ts'

interface NoteEditorProps extends ComposerFrameProps {
  mode: ComposerMode
  /** The initial text. */
  content: string
  /** The initial document, if it has open suggestions. */
  suggested?: string
  attachments?: readonly StoredAttachment[]
  references?: string[]
  noteId?: string
  /** Of an edited note. */
  noteType?: NoteType
  initialData?: InitialData
  caret?: number
  /** Above the text. */
  notice?: ReactNode
  onChange: OnChange
  onUpload: (file: DraftAttachment) => void
  /** Called when a file was deleted from the stored note. */
  onDeleted?: (file: ComposerFile) => void
  onSend: (request: ComposerSendRequest) => Promise<unknown>
  onOptimisticCommit?: (type?: NoteType) => void
  /** Called when a new note returns to its composer, as it or one of its files did not arrive. */
  onNotSent?: (error: unknown) => void
}

/** The editor of a note with its attachments, type, references and drafts. */
export const NoteEditor = observer(function NoteEditor(props: NoteEditorProps) {
  const { mode, content, attachments = [], references = [], noteId, noteType, initialData, ...rest } = props
  const {
    suggested,
    caret,
    notice,
    onChange,
    onUpload,
    onDeleted,
    onSend,
    onOptimisticCommit = null,
    onNotSent = null,
    ...frameProps
  } = rest
  const notes = RootStore.Get(QuenzoStore)
  const [store] = useState(() => {
    const store = new EditorStore(mode, noteId)
    return Object.assign(store, { files: inOrder(toEditorFiles(attachments, content)), references, noteType })
  })
  useLayoutEffect(() => {
    const saveDraft: OnChange = (text, ...rest) => {
      onChange(text, ...rest)
      // A picture that also stands below the text stays there when people delete it from the text.
      const embedded = store.files.filter(({ isEmbedded }) => isEmbedded)
      markFilesInText(
        text,
        embedded.map(({ uploadPromise }) => uploadPromise.value ?? ''),
      )
    }
    Object.assign(store, { onChange: saveDraft, onUpload, onSend, onOptimisticCommit, onNotSent })
  })

  const { readOnly = false, autoFocus, beginning } = frameProps
  useLayoutEffect(() => (readOnly ? undefined : receiveFiles(store)), [store, readOnly])

  useLayoutEffect(() => {
    if (mode === 'edit') return
    const showType = (type: NoteType) => {
      store.noteType = type
    }
    return reaction(() => newNoteDraft.type, showType, { fireImmediately: true })
  }, [store, mode])

  useEffect(() => {
    notes.isCreateMode = mode === 'create'
  }, [notes, mode])

  useEffect(() => {
    setTagSuggestionSource(() => notes.tagList.value?.pathTags.map((path) => ({ key: path, text: path })))
  }, [notes])

  useLayoutEffect(() => (readOnly ? undefined : addOpenEditor(store)), [store, readOnly])
  useEffect(
    () => () => {
      store.editorAdapter = null
    },
    [store],
  )

  // Before anything else runs: the composer has read its draft already, and would overwrite what is added to it.
  useLayoutEffect(() => {
    if (mode === 'edit') return
    return sentNotes.registerComposer(({ attachments, ...note }) =>
      store.restoreNote({ ...note, files: toEditorFiles(attachments, note.content) }),
    )
  }, [store, mode])

  useEffect(
    () =>
      reaction(
        () => online.value,
        () => store.repeatUploads(),
      ),
    [store],
  )

  const stopComments = useRef(() => {})
  useEffect(() => () => stopComments.current(), [])

  const setUp = (editor: PlateEditor) => {
    stopComments.current()
    stopComments.current = setupInlineComments(editor, noteId)
    store.editorAdapter = createEditorAdapter(editor, content)
    setUploader(editor, store)
    if (mode === 'create') releaseTrailingSpace(editor)
    const words = readOnly ? '' : takeLeftWords(editor)
    if (words) store.editorAdapter.insertParagraphs(words)
    if (caret !== undefined) transferCaret(editor, content, caret)
    if (initialData?.text) store.insertMarkdown(initialData.text)
    if (initialData?.file) store.uploadFiles([initialData.file])
  }

  return (
    <EditorFrame
      {...frameProps}
      store={store}
      notice={
        <>
          <StorageNotice />
          {notice}
        </>
      }
    >
      {(shape) => (
        <ComposerText
          {...{ store, shape, suggested, noteId, readOnly, autoFocus, beginning }}
          content={mode === 'create' ? keepTrailingSpace(content) : content}
          onEditorReady={setUp}
          onPasteFiles={(files) => askPasteTarget(files, store)}
          onDelete={(file) => {
            store.removeFile(file)
            onDeleted?.(file)
            // The button that had the focus is gone, and people write on. A finger would open the keyboard.
            if (!isTouch.matches()) store.focus()
          }}
        />
      )}
    </EditorFrame>
  )
})

const isTouch = mediaQuery(touchScreen)

interface ComposerTextProps extends Pick<ComposerFrameProps, 'autoFocus' | 'beginning'> {
  store: EditorStore
  shape: FrameShape
  content: string
  suggested?: string
  noteId?: string
  readOnly: boolean
  onEditorReady: (editor: PlateEditor) => void
  onPasteFiles: (files: File[]) => void
  onDelete: (file: ComposerFile) => void
}

/** The text of a note and the files under it. */
const ComposerText = observer(function ComposerText(props: ComposerTextProps) {
  const { store, shape, content, noteId, readOnly, onDelete, ...editor } = props
  const { t } = useTranslation()
  const isWide = useMediaQuery(wideScreen)
  const { mode, files } = store
  const attached = files.filter(({ isEmbedded }) => !isEmbedded)
  const embedded = files.filter(({ isEmbedded }) => isEmbedded)
  const isUploading = embedded.some(({ uploadPromise }) => uploadPromise.loading.value)
  return (
    <>
      <MarkdownEditor
        {...editor}
        variant={mode === 'create' ? 'quenz' : 'note'}
        documentId={noteId ?? `${mode}-draft`}
        content={content}
        placeholder={readOnly ? undefined : t('write-your-thoughts')}
        readOnly={readOnly}
        desktopExpanded={shape.isFull && isWide}
        mobileExpanded={shape.isFull && !isWide}
        mobileSheet={shape.kind === 'sheet'}
        containedScroll={shape.kind !== 'card'}
        onChange={(...text) => store.handleChange(...text)}
        onQuickSend={readOnly ? undefined : () => void store.handleSend()}
      />
      {isUploading && (
        <p role="status" className="files-on-their-way">
          <LoadingIcon size={14} />
          {t('unsent-files')}
        </p>
      )}
      {attached.length > 0 && (
        <ComposedNote value={store}>
          <AttachmentRender
            files={attached}
            preview={readOnly}
            onDelete={onDelete}
            onReorder={(order) => store.updateFileOrder([...order, ...embedded])}
          />
        </ComposedNote>
      )}
    </>
  )
})
