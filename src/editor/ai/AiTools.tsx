import { useEditorRef } from 'platejs/react'
import { AIMenu } from './menu/AIMenu.tsx'
import { SelectionCursor } from './menu/OverlayCursor.tsx'
import { AILoadingBar } from './stream/AILoadingBar.tsx'
import { useAiPluginHooks } from './stream/useAiPluginHooks.ts'

/** All of the AI that loads with the first command. */
export function AiTools() {
  useAiPluginHooks(useEditorRef())
  return (
    <>
      <AIMenu />
      <AILoadingBar />
      <SelectionCursor />
    </>
  )
}
