import { expect, test } from 'vitest'
import type { AiChat } from '../chat/AiChat.ts'
import { aiResultDockRect } from './aiResultDock.ts'
import { findsCommand } from './findsCommand.ts'
import { menuView } from './menuState.ts'

const question = { id: '1', role: 'user' as const, parts: [] }
const answer = (text: string) => ({
  id: '2',
  role: 'assistant' as const,
  parts: [{ type: 'text' as const, text }],
})

const chat = (change: Partial<AiChat> = {}): AiChat => ({
  messages: [question, answer('words')],
  status: 'ready',
  sendMessage: async () => {},
  regenerate: async () => {},
  stop: () => {},
  setMessages: () => {},
  ...change,
})

const idle = { image: { status: 'idle' }, mode: 'chat', toolName: 'edit', hasResult: true } as const

test.each([
  ['commands', { ...idle, chat: chat({ messages: [] }), hasResult: false }],
  ['review', idle],
  ['no changes', { ...idle, hasResult: false }],
  ['review', { ...idle, toolName: 'generate', hasResult: false }],
  ['no changes', { ...idle, toolName: 'generate', hasResult: false, chat: chat({ messages: [question] }) }],
  ['thinking', { ...idle, toolName: 'generate', chat: chat({ status: 'submitted' }) }],
  ['thinking', { ...idle, toolName: null, chat: chat({ status: 'submitted' }) }],
  ['nothing', { ...idle, chat: chat({ status: 'streaming' }) }],
  ['nothing', { ...idle, toolName: 'comment' }],
  ['nothing', { ...idle, toolName: 'comment', chat: chat({ messages: [] }) }],
  ['no changes', { ...idle, toolName: 'comment', hasResult: false }],
  // A failed command to comment must say so too.
  ['failed', { ...idle, toolName: 'comment', chat: chat({ status: 'error', error: new Error() }) }],
  ['drawing', { ...idle, image: { status: 'generating' } }],
] as const)('the menu shows %s', (view, command) => {
  expect(menuView({ chat: chat(), ...command })).toBe(view)
})

test.each([
  ['illus', true],
  ['Generate ill', true],
  ['插图', true],
  ['rat', false],
  ['illustrate a rat', false],
])('"%s" is typed to find the command for illustrations: %s', (text, isSearch) => {
  expect(findsCommand(text, ['Generate illustration', '生成插图'])).toBe(isSearch)
})

test.each([
  [
    'above the bar of a composer that reaches below the window',
    { left: 100, right: 700, bottom: 900 },
    100,
    600,
    48,
  ],
  ['above the end of a shorter one', { left: 100, right: 700, bottom: 500 }, 100, 600, 348],
  ['inside of the window', { left: -50, right: 1500, bottom: 800 }, 0, 1280, 48],
])('a result is %s', (_, surface, left, width, bottom) => {
  expect(aiResultDockRect(surface, { width: 1280, height: 800 })).toEqual({ left, width, bottom })
})
