import { NodeApi, type SlateEditor, type TElement } from 'platejs'
import { useEditorComposing, useEditorReadOnly, useEditorRef, useFocused } from 'platejs/react'
import { useLayoutEffect, useSyncExternalStore } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { watchEditor } from '../../surface/selectionState.ts'

/** Shows a hint in the empty line that has the caret. One component does it for all blocks of the editor. */
export function BlockPlaceholder() {
  const { t } = useTranslation()
  const editor = useEditorRef()
  const isFocused = useFocused()
  const isComposing = useEditorComposing()
  const isReadOnly = useEditorReadOnly()
  const line = useSyncExternalStore(
    (listener) => watchEditor(editor, listener),
    () => emptyLine(editor),
  )
  const isShown = isFocused && !isComposing && !isReadOnly
  const text = t('block-placeholder')
  useLayoutEffect(() => {
    const element = isShown && line && editor.api.toDOMNode(line)
    if (!element) return
    element.dataset.placeholder = text
    return () => {
      delete element.dataset.placeholder
    }
  }, [editor, line, isShown, text])
  return null
}

/** The caret's block, if that is an empty paragraph. The first line has the placeholder of the editor. */
function emptyLine(editor: SlateEditor): TElement | undefined {
  const { selection } = editor
  const [index = 0, ...inside] = selection?.focus.path ?? []
  const block = editor.children[index]
  if (!selection || !block || index === 0 || inside.length !== 1 || !editor.api.isCollapsed())
    return undefined
  const isEmptyLine = block.type === 'p' && !block.listStyleType && NodeApi.string(block) === ''
  return isEmptyLine && block.children.length === 1 ? block : undefined
}
