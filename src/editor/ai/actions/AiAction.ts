import type { SlateEditor } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import type { EditorIconName } from '../../surface/EditorIcon.tsx'
import type { EditorHost } from '../../tools/toolbar/EditorHostContext.ts'

export interface AiActionContext {
  editor: PlateEditor
  /** Shows an answer outside of the note. */
  aiEditor: SlateEditor | null
  /** What was typed into the menu. */
  input: string
  /** The composer around the editor. */
  bridge: EditorHost | null
}

/** A command of the AI menu. */
export interface AiAction {
  value: string
  /** A translation key. */
  labelKey: string
  labelFallback?: string
  icon: EditorIconName
  requiresImageGeneration?: boolean
  onSelect: (context: AiActionContext) => unknown
}
