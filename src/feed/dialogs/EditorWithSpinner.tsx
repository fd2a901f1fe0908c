import { useEffect, useState } from 'react'
import type { QuenzoEditorProps } from '../../editor/composer/QuenzoEditorProps.ts'
import { QuenzoEditor } from '../../screens/editorPreload.ts'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { useDelayedFlag } from '../list/useDelayedFlag.ts'
import './dialogs.css'

/** The editor, with a spinner while its code is loading. */
export function EditorWithSpinner(props: QuenzoEditorProps) {
  const [isLoading, setLoading] = useState(true)
  const hasSpinner = useDelayedFlag(isLoading, 180)
  useEffect(() => {
    const end = () => setLoading(false)
    QuenzoEditor.preload().then(end, end)
  }, [])
  return (
    <>
      {hasSpinner && <LoadingIcon size={28} className="editor-loading" />}
      <QuenzoEditor {...props} />
    </>
  )
}
