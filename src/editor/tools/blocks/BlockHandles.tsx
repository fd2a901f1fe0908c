import { useEditorRef } from 'platejs/react'
import { useContext, useEffect, useEffectEvent, useRef } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { ControlTooltip } from '../../../ui/controls/floating/ControlTooltip.tsx'
import { EditorIcon } from '../../surface/EditorIcon.tsx'
import { EditorHostContext } from '../toolbar/EditorHostContext.ts'
import { HandleTracker } from './HandleTracker.ts'

/**
 * The handles that move blocks, table rows and columns, and the line or caret where something would land. They follow the pointer
 * without React: one of each serves all blocks of the editor.
 */
export function BlockHandles() {
  const { t } = useTranslation()
  const editor = useEditorRef()
  const layer = useRef<HTMLDivElement>(null)
  const host = useContext(EditorHostContext)
  const attach = useEffectEvent((files: readonly File[]) => host?.attachFiles(files))
  const isInComposer = host !== null
  useEffect(() => {
    const attachFiles = isInComposer ? (files: readonly File[]) => attach(files) : undefined
    const tracker = layer.current && new HandleTracker(editor, layer.current, attachFiles)
    return () => tracker?.stop()
  }, [editor, isInComposer])
  return (
    <div ref={layer} className="block-handles" contentEditable={false}>
      {(['block', 'row', 'column'] as const).map((kind) => (
        <button
          key={kind}
          type="button"
          tabIndex={-1}
          draggable
          hidden
          className="block-handle"
          data-kind={kind}
          aria-label={t(kind === 'column' ? 'drag-to-move-column' : 'drag-to-move')}
        >
          <EditorIcon name="grip" />
          <ControlTooltip delay={400} side="top">
            {t(kind === 'column' ? 'drag-to-move-column' : 'drag-to-move')}
          </ControlTooltip>
        </button>
      ))}
      <div hidden className="drop-line" />
      <div hidden className="drop-caret" />
    </div>
  )
}
