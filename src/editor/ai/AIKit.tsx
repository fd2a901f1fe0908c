import './ai.css'
import type { SlateEditor, TElement, TText } from 'platejs'
import {
  createPlatePlugin,
  type PlateEditor,
  useEditorReadOnly,
  useEditorRef,
  usePluginOption,
} from 'platejs/react'
import { type KeyboardEvent, type ReactNode, use, useEffect, useState } from 'react'
import { isForInputMethod } from '../../platform/inputMethod.ts'
import { onDemand } from '../../ui/onDemand.tsx'
import { EditorHostContext } from '../tools/toolbar/EditorHostContext.ts'
import { askAi, hasAi, setAiOpener } from '../writing/askAi.ts'
import { showAiWriteSuggestions } from '../writing/showAiWriteSuggestions.ts'
import { checkOperation, expectChange } from './answer/olderEdits.ts'
import {
  acceptWritten,
  hasWaitingAnswer,
  isLastChange,
  keepWrittenBlocks,
  noticeWriting,
} from './answer/waitingAnswer.ts'
import { AiChatPlugin } from './chat/AiChatPlugin.ts'
import { focusDecision } from './chat/focusDecision.ts'
import { dismissAi, hideAi, leaveAi, showAi, typeWish } from './chat/openAi.ts'
import { typeAhead } from './chat/typedAhead.ts'
import { hasWaitingComments } from './comments/aiComments.ts'

/** Menu, chat and preview, which load with the first command. */
const AiTools = onDemand(async () => (await import('./AiTools.tsx')).AiTools)

function AiPlace() {
  const editor = useEditorRef()
  const isReadOnly = useEditorReadOnly()
  const isOn = use(EditorHostContext)?.hasAi === true && !isReadOnly
  const isOpen = usePluginOption(AiChatPlugin, 'open')
  const [wasOpened, setOpened] = useState(false)
  if (isOpen && !wasOpened) setOpened(true)
  useEffect(() => (isOn ? setAiOpener(editor, () => openAi(editor)) : undefined), [editor, isOn])
  return isOn && wasOpened && <AiTools isOpen={isOpen} onOpenChange={() => leaveAi(editor)} />
}

/** An answer that nobody has decided on would be lost with the next command. */
function openAi(editor: PlateEditor) {
  if (!isIdle(editor)) {
    if (focusDecision(editor)) return
    // People ask again for what has failed.
    const hasFailed = editor.getOption(AiChatPlugin, 'chat').error !== undefined
    const close = hasFailed ? leaveAi : dismissAi
    close(editor, { focus: false })
  }
  showAi(editor)
}

/** Text of an answer that nobody has accepted yet. */
const AILeaf = ({ leaf, children }: { leaf: TText; children: ReactNode }) => (
  <span className="ai-leaf" data-ai-leaf={leaf.ai === 'end' ? 'end' : ''}>
    {children}
  </span>
)

/** The AI of the editor. Its keys are there at once. */
export const AIKit = [
  createPlatePlugin({ key: 'ai', node: { isLeaf: true, component: AILeaf } }),
  AiChatPlugin.configure({
    render: { afterEditable: () => <AiPlace /> },
    shortcuts: {
      show: { keys: 'mod+j', handler: ({ editor }) => askAi(editor) },
      write: {
        keys: 'mod+shift+j',
        handler: ({ editor }) => hasAi(editor) && showAiWriteSuggestions(editor),
      },
    },
    handlers: {
      onKeyDown: ({ editor, event }) => holdKey(editor, event),
      // Another editor may have had the focus since, or undo has brought the answer back.
      onClick: ({ editor, event }) => {
        if (hasAi(editor) && event.target instanceof Element && event.target.closest('[data-ai-leaf]')) {
          editor.setOption(AiChatPlugin, 'open', true)
        }
      },
    },
  }).overrideEditor(({ editor, tf }) => {
    const { apply, insertText, insertBreak, insertFragment, undo, redo } = tf
    const { deleteBackward, deleteForward, deleteFragment } = tf
    /** People accept an answer by writing in it. */
    const takeOver = (reach?: number) => {
      if (acceptWritten(editor, reach)) hideAi(editor, { focus: false })
      else keepWrittenBlocks(editor)
    }
    return {
      transforms: {
        apply: (operation) => {
          checkOperation(editor, operation)
          noticeWriting(editor, operation)
          apply(operation)
        },
        insertText: (text, options) => {
          const line = text === ' ' && !options?.at && hasAi(editor) && isIdle(editor) && emptyLine(editor)
          if (line) {
            const { open, line: opened } = editor.getOptions(AiChatPlugin)
            // Keyboards of phones name no key that could be held until the menu is there.
            return open && opened ? typeWish(editor, text) : showAi(editor, line.id)
          }
          if (!options?.at) takeOver()
          insertText(text, options)
        },
        insertBreak: () => {
          takeOver()
          insertBreak()
        },
        insertFragment: (fragment, options) => {
          if (!options?.at) takeOver()
          insertFragment(fragment, options)
        },
        deleteBackward: (unit) => {
          takeOver(-1)
          deleteBackward(unit)
        },
        deleteForward: (unit) => {
          takeOver(1)
          deleteForward(unit)
        },
        deleteFragment: (options) => {
          takeOver()
          deleteFragment(options)
        },
        undo: () => {
          if (isLastChange(editor)) dismissAi(editor)
          else expectChange(editor, undo)
        },
        redo: () => expectChange(editor, redo),
      },
    }
  }),
]

/**
 * The line with the caret, if it is empty, and in no table, column or other box. In a list, people type spaces to indent the next
 * item.
 */
function emptyLine(editor: SlateEditor): TElement | undefined {
  const { path = [] } = editor.selection?.focus ?? {}
  const line = editor.children[path[0] ?? -1]
  const isLine = editor.api.isCollapsed() && path.length === 2 && !line?.listStyleType
  return isLine && editor.api.isEmpty(path.slice(0, 1)) ? line : undefined
}

/** Whether no command runs, and no answer waits for a decision. */
const isIdle = (editor: SlateEditor): boolean =>
  editor.getOption(AiChatPlugin, 'chat').messages.length === 0 &&
  !hasWaitingAnswer(editor) &&
  !hasWaitingComments(editor)

/** What is typed while the menu opens belongs there, and not into the note. */
function holdKey(editor: PlateEditor, event: KeyboardEvent) {
  const isOpening = editor.getOption(AiChatPlugin, 'open') && isIdle(editor)
  const isTyped = event.key.length === 1 || event.key === 'Enter' || event.key === 'Backspace'
  if (!isOpening || !isTyped || event.ctrlKey || event.metaKey || isForInputMethod(event.nativeEvent)) return
  event.preventDefault()
  typeAhead(editor, event.key)
}
