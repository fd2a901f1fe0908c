import { observer } from 'mobx-react-lite'
import type { PlateEditor } from 'platejs/react'
import { AttachmentRender } from '../../attachments/AttachmentRender.tsx'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { MarkdownEditor } from '../MarkdownEditor.tsx'
import type { EditorStore } from './EditorStore.ts'
import type { FrameShape } from './frame/frameShape.ts'

interface ComposerTextProps {
  store: EditorStore
  shape: FrameShape
  content: string
  noteId?: string
  readOnly: boolean
  autoFocus?: boolean
  onEditorReady: (editor: PlateEditor) => void
  onPasteFiles: (files: File[]) => void
}

/** The text of a note and the files under it. */
export const ComposerText = observer(function ComposerText(props: ComposerTextProps) {
  const { store, shape, content, noteId, readOnly, ...editor } = props
  const { t } = useTranslation()
  const isWide = useMediaQuery(wideScreen)
  const { mode, files } = store
  const attached = files.filter(({ isEmbedded }) => !isEmbedded)
  const embedded = files.filter(({ isEmbedded }) => isEmbedded)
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
        onChange={(markdown) => store.report(markdown)}
        onQuickSend={readOnly ? undefined : () => void store.handleSend()}
      />
      {attached.length > 0 && (
        <AttachmentRender
          files={attached}
          preview={readOnly}
          onDelete={(file) => store.removeFile(file)}
          onReorder={(order) => store.updateFileOrder([...order, ...embedded])}
        />
      )}
    </>
  )
})
