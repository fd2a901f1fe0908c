import './toggles.css'
import type { TElement } from 'platejs'
import { useEditorRef, usePluginOption } from 'platejs/react'
import { useLayoutEffect, useRef, useSyncExternalStore } from 'react'
import { OpenTogglesPlugin, togglesOf } from '../../document/toggles.ts'
import { watchEditor } from '../../surface/selectionState.ts'

/** Hides what closed toggles contain, and turns the arrows of open ones. One component does it for the whole editor. */
export function ToggleStates() {
  const editor = useEditorRef()
  const openIds = usePluginOption(OpenTogglesPlugin, 'openIds')
  const children = useSyncExternalStore(
    (listener) => watchEditor(editor, listener),
    () => editor.children,
  )
  const marked = useRef<HTMLElement[]>([])
  // biome-ignore lint/correctness/useExhaustiveDependencies: what is folded depends on both
  useLayoutEffect(() => {
    const elementOf = (block: TElement) => editor.api.toDOMNode(block)
    const folded = new Set(Array.from(togglesOf(editor).folded, elementOf))
    for (const element of marked.current) if (!folded.has(element)) delete element.dataset.folded
    marked.current = []
    for (const element of folded) {
      if (!element) continue
      if (element.dataset.folded === undefined) element.dataset.folded = ''
      marked.current.push(element)
    }
    for (const toggle of togglesOf(editor).all) {
      const button = elementOf(toggle)?.querySelector('.toggle-button')
      if (button) button.ariaExpanded = String(openIds.has(toggle.id))
    }
  }, [editor, children, openIds])
  return null
}
