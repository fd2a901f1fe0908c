import type { Descendant, SlateEditor, TRange } from 'platejs'
import { createPlatePlugin } from 'platejs/react'
import type { EditorAiTool } from '../../../contracts/ai/editorCommand.ts'
import type { AiChat } from './AiChat.ts'

interface AiChatOptions {
  /** Where commands are sent, and what goes along with each. */
  chatOptions: { api: string; body: Record<string, unknown> }
  chat: AiChat
  /** Whether the menu is open. */
  open: boolean
  /** The id of the empty line in which a space has opened it: people also begin paragraphs with a space. */
  line: unknown
  /** Whether Enter was pressed before its field appeared, which gets the key then. */
  isEntered: boolean
  /** "insert" writes the answer into the note. "chat" shows it in the menu, or suggests it for the selection. */
  mode: 'insert' | 'chat'
  /** What is done with the answer. The service chooses for a free prompt. */
  toolName: EditorAiTool | null
  /** Whether somebody has asked in words of their own. */
  isFreeRequest: boolean
  /** Whether the service has read only a part of the note that the answer is about. */
  isExcerpt: boolean
  /** Whether an answer is being written into the note. */
  streaming: boolean
  /** What the command works on, as `commandNodes` returns it. The answer has as many blocks, in this order. */
  chatNodes: Descendant[]
  /** Null where blocks were selected. */
  chatSelection: TRange | null
  /** Shows an answer outside of the note. */
  aiEditor: SlateEditor | null
}

const notLoaded = () => Promise.reject(new Error('useEditorAiChat is not mounted'))

/** Before the first command. */
const noChat: AiChat = {
  messages: [],
  status: 'ready',
  sendMessage: notLoaded,
  regenerate: notLoaded,
  stop: () => {},
  setMessages: () => {},
}

const options: AiChatOptions = {
  chatOptions: { api: '/api/ai/command', body: {} },
  chat: noChat,
  open: false,
  line: undefined,
  isEntered: false,
  mode: 'insert',
  toolName: null,
  isFreeRequest: false,
  isExcerpt: false,
  streaming: false,
  chatNodes: [],
  chatSelection: null,
  aiEditor: null,
}

/** Whether the menu shows the answer itself, and not the note. */
export const isShownInMenu = ({ mode, toolName }: Pick<AiChatOptions, 'mode' | 'toolName'>) =>
  mode === 'chat' && toolName === 'generate'

/** The state of the AI in an editor. Menu, preview and suggestions read it. */
export const AiChatPlugin = createPlatePlugin({ key: 'aiChat', options })
