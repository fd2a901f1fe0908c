import { observer } from 'mobx-react-lite'
import type { PlateEditor } from 'platejs/react'
import { useTranslation } from 'react-i18next'
import { AttachmentRender } from '../../../feed/attachments/AttachmentRender.tsx'
import { EditorOverlay } from '../../EditorOverlay.tsx'
import { MarkdownEditor } from '../../MarkdownEditor.tsx'
import { SendButton } from '../controls/SendButton.tsx'
import type { EditorStore } from '../EditorStore.ts'
import type { ComposerPlace } from '../QuenzoEditorProps.ts'

interface EditorFrameProps extends ComposerPlace {
  store: EditorStore
  content: string
  noteId?: string
  onEditorReady: (editor: PlateEditor) => void
}

export const EditorFrame = observer(function EditorFrame(props: EditorFrameProps) {
  const { store, content, noteId, onEditorReady, readOnly = false, autoFocus, afterContent } = props
  const { t } = useTranslation()
  const { mode, files } = store
  const attached = files.filter(({ isEmbedded }) => !isEmbedded)
  const embedded = files.filter(({ isEmbedded }) => isEmbedded)
  return (
    <EditorOverlay active={store.isFullscreen}>
      <div className="composer" data-editor-surface>
        <div className="composer-text" inert={store.isLocked}>
          <MarkdownEditor
            variant={mode === 'create' ? 'quenz' : 'note'}
            documentId={noteId ?? `${mode}-draft`}
            content={content}
            placeholder={t('write-your-thoughts')}
            autoFocus={autoFocus}
            readOnly={readOnly}
            onChange={(markdown) => store.onChange?.(markdown)}
            onEditorReady={onEditorReady}
            onQuickSend={readOnly ? undefined : () => void store.handleSend()}
          />
          {attached.length > 0 && (
            <AttachmentRender
              files={attached}
              onDelete={(file) => store.removeFile(file)}
              onReorder={(order) => store.updateFileOrder([...order, ...embedded])}
            />
          )}
          {afterContent}
        </div>
        {!readOnly && (
          <div className="composer-bar" data-editor-bottom-toolbar>
            <SendButton store={store} isSendLoading={false} />
          </div>
        )}
      </div>
    </EditorOverlay>
  )
})
