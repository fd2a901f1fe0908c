import { CreateComposer } from './CreateComposer.tsx'
import { EditComposer } from './EditComposer.tsx'
import type { QuenzoEditorProps } from './QuenzoEditorProps.ts'
import './capture/capture.css'
import './composer.css'

/** The composer: creates a note or edits the selected one. */
export function QuenzoEditor({ mode, ...props }: QuenzoEditorProps) {
  return (
    <div
      id="global-editor"
      className="composer-place"
      data-mobile-editor-dialog={props.isInDialog || undefined}
    >
      {mode === 'create' ? <CreateComposer {...props} /> : <EditComposer {...props} />}
    </div>
  )
}
