import type { QuenzoEditorProps } from '../../composer/QuenzoEditorProps.ts'
import { QuenzoEditor } from '../../screens/editorPreload.ts'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { useCode } from '../../ui/onDemand.tsx'
import { useDelayedFlag } from '../../ui/useDelayedFlag.ts'
import './dialogs.css'

export interface EditorWithSpinnerProps extends QuenzoEditorProps {
  /** Closes what the editor is in. */
  onClose: () => void
}

/** The editor, with a spinner while its code is loading. */
export function EditorWithSpinner({ onClose, ...props }: EditorWithSpinnerProps) {
  const isLoaded = useCode(QuenzoEditor, { isOpen: true, onOpenChange: onClose })
  const hasSpinner = useDelayedFlag(!isLoaded, 180)
  if (isLoaded) return <QuenzoEditor {...props} />
  return hasSpinner && <LoadingIcon size={28} className="editor-loading" />
}
