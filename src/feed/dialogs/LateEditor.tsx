import { useEffect, useState } from 'react'
import type { QuenzoEditorProps } from '../../editor/composer/QuenzoEditorProps.ts'
import { QuenzoEditor } from '../../screens/editorPreload.ts'
import { LoadingIcon } from '../../ui/controls/LoadingIcon.tsx'
import { useLateFlag } from '../list/useLateFlag.ts'
import './dialogs.css'

/** The editor, or a sign that it is coming: its code may still be on the way. */
export function LateEditor(props: QuenzoEditorProps) {
  const [isLoading, setLoading] = useState(true)
  const isLate = useLateFlag(isLoading, 180)
  useEffect(() => {
    const end = () => setLoading(false)
    QuenzoEditor.preload().then(end, end)
  }, [])
  return (
    <>
      {isLate && <LoadingIcon size={28} className="editor-loading" />}
      <QuenzoEditor {...props} />
    </>
  )
}
