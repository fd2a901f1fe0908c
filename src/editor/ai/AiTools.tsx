import { useEditorRef } from 'platejs/react'
import { useAiPluginHooks } from './stream/useAiPluginHooks.ts'

/** All of the AI that loads with the first command. */
export function AiTools() {
  useAiPluginHooks(useEditorRef())
  return null
}
