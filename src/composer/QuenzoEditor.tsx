import { ComposerBoundary } from './ComposerBoundary.tsx'
import { EditComposer } from './EditComposer.tsx'
import { NewNoteComposer } from './NewNoteComposer.tsx'
import type { QuenzoEditorProps } from './QuenzoEditorProps.ts'
import { resumeSentNotes } from './resumeSent.ts'
import { watchRenamedTags } from './watchRenamedTags.ts'
import './capture/capture.css'
import './composer.css'

// Phones load this file, too, though no composer is open there.
resumeSentNotes()
watchRenamedTags()

/** The composer: creates a note or edits the selected one. */
export function QuenzoEditor({ mode, ...props }: QuenzoEditorProps) {
  return (
    <div
      id="global-editor"
      className="composer-place"
      data-mobile-editor-dialog={props.isInDialog || undefined}
    >
      <ComposerBoundary>
        {(isMountedAnew) => {
          // The draft has what these two have added.
          const begun = isMountedAnew && { initialData: undefined, caret: undefined, autoFocus: true }
          return mode === 'create' ? (
            <NewNoteComposer {...props} {...begun} />
          ) : (
            <EditComposer {...props} {...begun} />
          )
        }}
      </ComposerBoundary>
    </div>
  )
}
