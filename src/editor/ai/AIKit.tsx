import './ai.css'
import type { SlateEditor, TText } from 'platejs'
import { createPlatePlugin, useEditorReadOnly, useEditorRef, usePluginOption } from 'platejs/react'
import { type KeyboardEvent, type ReactNode, use, useEffect, useState } from 'react'
import { onDemand } from '../../ui/onDemand.tsx'
import { EditorHostContext } from '../tools/toolbar/EditorHostContext.ts'
import { askAi, setAiOpener } from '../writing/askAi.ts'
import { isLastChange } from './answer/waitingAnswer.ts'
import { AiChatPlugin } from './chat/AiChatPlugin.ts'
import { hideAi, showAi } from './chat/openAi.ts'
import { typeAhead } from './chat/typedAhead.ts'

/** Menu, chat and preview, which load with the first command. */
const AiTools = onDemand(async () => (await import('./AiTools.tsx')).AiTools)

function AiPlace() {
  const editor = useEditorRef()
  const isReadOnly = useEditorReadOnly()
  const isOn = use(EditorHostContext)?.hasAi === true && !isReadOnly
  const isOpen = usePluginOption(AiChatPlugin, 'open')
  const [wasOpened, setOpened] = useState(false)
  if (isOpen && !wasOpened) setOpened(true)
  useEffect(() => (isOn ? setAiOpener(editor, () => showAi(editor)) : undefined), [editor, isOn])
  return (
    isOn &&
    wasOpened && (
      <AiTools isOpen={isOpen} onOpenChange={(next) => editor.setOption(AiChatPlugin, 'open', next)} />
    )
  )
}

/** Text of an answer that nobody has accepted yet. */
const AILeaf = ({ children }: { leaf: TText; children: ReactNode }) => (
  <span className="ai-leaf" data-ai-leaf>
    {children}
  </span>
)

/** The AI of the editor. Its keys are there at once. */
export const AIKit = [
  createPlatePlugin({ key: 'ai', node: { isLeaf: true, component: AILeaf } }),
  AiChatPlugin.configure({
    render: { afterEditable: () => <AiPlace /> },
    shortcuts: { show: { keys: 'mod+j', handler: ({ editor }) => askAi(editor) } },
    handlers: {
      onKeyDown: ({ editor, event }) => holdLetter(editor, event),
      // Another editor may have had the focus since, or undo has brought the answer back.
      onClick: ({ editor, event }) => {
        if (event.target instanceof Element && event.target.closest('[data-ai-leaf]')) {
          editor.setOption(AiChatPlugin, 'open', true)
        }
      },
    },
  }).overrideEditor(({ editor, tf: { insertText, undo } }) => ({
    transforms: {
      insertText: (text, options) => {
        if (text === ' ' && !options?.at && isInEmptyLine(editor) && askAi(editor)) return
        insertText(text, options)
      },
      undo: () => {
        if (isLastChange(editor)) hideAi(editor)
        else undo()
      },
    },
  })),
]

/** Whether the caret is in an empty line that is in no table, column or other box. */
function isInEmptyLine(editor: SlateEditor): boolean {
  const { path = [] } = editor.selection?.focus ?? {}
  return editor.api.isCollapsed() && path.length === 2 && editor.api.isEmpty(path.slice(0, 1))
}

/** What is typed while the menu opens belongs there, and not into the note. */
function holdLetter(editor: SlateEditor, event: KeyboardEvent) {
  const { open, chat } = editor.getOptions(AiChatPlugin)
  if (!open || chat.messages.length > 0 || event.key.length > 1 || event.ctrlKey || event.metaKey) return
  event.preventDefault()
  typeAhead(editor, event.key)
}
