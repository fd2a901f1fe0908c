import { afterEach, expect, test, vi } from 'vitest'
import { toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import { cardLengthThresholds } from '../../stores/notes/cardSize.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { noteCommands } from '../commands/noteCommands.tsx'
import { convertNotes } from '../commands/noteEdits.ts'
import { flatCardIcon } from './CardIcon.tsx'
import { cardNote } from './cardNote.ts'
import { changeTicks, saveStoredTicks } from './saveTicks.ts'
import { todoDeadline } from './todoDeadline.ts'
import { currentText, unsavedTexts } from './unsavedTexts.ts'

const shapeOf = (length: number, options = {}) => {
  const note = toLegacyNote({ id: '1', content: 'x'.repeat(length), createdAt: '', updatedAt: '' })
  const { isBlog, isFoldable } = cardNote(note, {
    forceBlog: false,
    isSharePage: false,
    config: {},
    ...options,
  })
  return isBlog ? 'article' : isFoldable ? 'folded' : 'whole'
}

test.each([
  [299, {}, 'whole'],
  [300, {}, 'folded'],
  [999, {}, 'folded'],
  [1000, {}, 'article'],
  [2000, { isSharePage: true }, 'whole'],
  [1, { isSharePage: true, forceBlog: true }, 'article'],
  [500, { config: { textCollapseLength: 600, textFoldLength: 700 } }, 'whole'],
  [500, { config: { articleLengthThreshold: 450, textFoldLength: 2000 } }, 'article'],
])('%i characters with %j show as %s', (length, options, shape) => {
  expect(shapeOf(length, options)).toBe(shape)
})

test.each([
  [undefined, undefined, { collapse: 300, article: 1000 }],
  [950, undefined, { collapse: 950, article: 1050 }],
  ['300', 320, { collapse: 300, article: 400 }],
  [null, '', { collapse: 1, article: 101 }],
  ['long', 'longer', { collapse: 300, article: 1000 }],
])('cardLengthThresholds(%j, %j) is %j', (collapse, article, thresholds) => {
  expect(cardLengthThresholds(collapse, article)).toEqual(thresholds)
})

const now = new Date(2026, 0, 10, 12).getTime()
const inMinutes = (minutes: number) => new Date(now + minutes * 60_000).toISOString()

test.each([
  [undefined, { status: 'no-deadline' }],
  ['soon', { status: 'no-deadline' }],
  [inMinutes(-0.5), { status: 'expired', remaining: { key: 'just-expired' } }],
  [inMinutes(-90), { status: 'expired', remaining: { key: 'expired-hours', count: 1 } }],
  [inMinutes(59), { status: 'warning', remaining: { key: 'minutes-left', count: 59 } }],
  [inMinutes(4 * 24 * 60 - 1), { status: 'warning', remaining: { key: 'days-left', count: 3 } }],
  [inMinutes(4 * 24 * 60), { status: 'normal', remaining: { key: 'days-left', count: 4 } }],
])('a deadline %s is %j', (expireAt, deadline) => {
  expect(todoDeadline(expireAt, now)).toMatchObject(deadline)
})

afterEach(() => vi.restoreAllMocks())

const tasks = (...boxes: string[]) => boxes.map((box, index) => `- [${box}] ${index}`).join('\n')

test('quick ticks are merged into the latest text of the service', async () => {
  const answers = [Promise.withResolvers<void>(), Promise.withResolvers<void>()]
  let stored = `Written elsewhere\n${tasks(' ', ' ', ' ')}`
  const sent: string[] = []
  fakeProcedures({
    'note.get': () => ({ id: 'a', content: stored }),
    'note.update': async ({ id, content }: { id: string; content: string }) => {
      sent.push(content)
      await answers[sent.length - 1]?.promise
      stored = `${content}\nAnd more`
      return { id, content }
    },
  })
  const note = { id: 'a', content: tasks(' ', ' ', ' ') }
  const saving = changeTicks(note, tasks('x', ' ', ' '))
  await vi.waitFor(() => expect(sent).toHaveLength(1))
  const next = changeTicks(note, tasks('x', 'x', ' '))
  void changeTicks(note, tasks('x', 'x', 'x'))
  expect(currentText(note)).toBe(tasks('x', 'x', 'x'))
  answers[0]?.resolve()
  await vi.waitFor(() => expect(sent).toHaveLength(2))
  expect(currentText(note)).toBe(tasks('x', 'x', 'x'))
  // People may close the page before the answer.
  expect(JSON.parse(localStorage.getItem('unsavedTicks:') ?? '')).toMatchObject([{ ticks: { length: 1 } }])
  answers[1]?.resolve()
  await Promise.all([saving, next])
  expect(sent).toEqual([
    `Written elsewhere\n${tasks('x', ' ', ' ')}`,
    `Written elsewhere\n${tasks('x', 'x', 'x')}\nAnd more`,
  ])
  expect(currentText(note)).toBe(note.content)
})

test('a tick that could not be saved is reverted', async () => {
  const sayError = vi.spyOn(RootStore.Get(ToastPlugin), 'error').mockReturnValue()
  fakeProcedures({
    'note.get': () => ({ id: 'a', content: tasks(' ') }),
    'note.update': () => Promise.reject(new Error('No room')),
  })
  const note = { id: 'a', content: tasks(' ') }
  await changeTicks(note, tasks('x'))
  expect(currentText(note)).toBe(note.content)
  expect(sayError).toHaveBeenCalledWith(expect.stringContaining('No room'))
})

test('a tick that is refused after the end of the session is saved after the next sign-in', async () => {
  fakeProcedures({
    'note.get': () => {
      throw new Error('Unauthorized', { cause: 'UNAUTHORIZED' })
    },
  })
  await changeTicks({ id: 'a', content: tasks(' ') }, tasks('x'))

  const update = vi.fn((note: { content: string }) => ({ ...note, id: 'a' }))
  fakeProcedures({ 'note.get': () => ({ id: 'a', content: tasks(' ') }), 'note.update': update })
  saveStoredTicks()
  await vi.waitFor(() => expect(unsavedTexts.size).toBe(0))
  expect(localStorage.getItem('unsavedTicks:')).toBe('[]')
  expect(update).toHaveBeenCalledWith(expect.objectContaining({ content: tasks('x') }))
})

test('ticks without a connection stay, and are saved together once it is back', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(RootStore.Get(ToastPlugin), 'success').mockReturnValue('')
  fakeProcedures({})
  const note = { id: 'a', content: tasks(' ', ' ') }
  const saving = changeTicks(note, tasks('x', ' '))
  await vi.waitFor(() => expect(localStorage.getItem('unsavedTicks:')).toContain('[x]'))
  await changeTicks(note, tasks('x', 'x'))
  expect(currentText(note)).toBe(tasks('x', 'x'))

  let stored = `${tasks(' ', ' ')}\nWritten elsewhere`
  fakeProcedures({
    'note.get': () => ({ id: 'a', content: stored }),
    'note.update': ({ content }: { content: string }) => {
      stored = content
      return { id: 'a', content }
    },
  })
  window.dispatchEvent(new Event('online'))
  await saving
  expect(stored).toBe(`${tasks('x', 'x')}\nWritten elsewhere`)
  expect(localStorage.getItem('unsavedTicks:')).toBe('[]')
})

test('ticks that two windows have stored without a connection are all saved', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(RootStore.Get(ToastPlugin), 'success').mockReturnValue('')
  fakeProcedures({})
  let content = tasks(' ', ' ')
  const ofOtherWindow = { id: 'a', ticks: [[content, tasks(' ', 'x')]] }
  localStorage.setItem('unsavedTicks:', JSON.stringify([ofOtherWindow]))
  const saving = changeTicks({ id: 'a', content }, tasks('x', ' '))
  await vi.waitFor(() => expect(localStorage.getItem('unsavedTicks:')).toContain('[x] 0'))

  fakeProcedures({
    'note.get': () => ({ id: 'a', content }),
    'note.update': (note: { content: string }) => {
      content = note.content
      return { ...note, id: 'a' }
    },
  })
  window.dispatchEvent(new Event('online'))
  await saving
  saveStoredTicks()
  await vi.waitFor(() => expect(localStorage.getItem('unsavedTicks:')).toBe('[]'))
  expect(content).toBe(tasks('x', 'x'))
})

test('ticks in a note that was never sent store no copies of its text', async () => {
  const { offlineNoteStorage, queueOfflineNote } = RootStore.Get(QuenzoStore)
  const { id, content } = queueOfflineNote({ content: tasks(' ', ' ') })
  const note = { id: String(id), content, isOffline: true }
  for (const ticked of [tasks('x', ' '), tasks('x', 'x')]) await changeTicks(note, ticked)
  expect(offlineNoteStorage.list).toMatchObject([{ content: tasks('x', 'x'), attempts: [] }])
  offlineNoteStorage.clear()
})

test('a tick whose answer was lost can be taken back', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const sayOffline = vi.spyOn(RootStore.Get(ToastPlugin), 'success').mockReturnValue('')
  const note = { id: 'a', content: tasks(' ', ' ') }
  fakeProcedures({ 'note.get': () => note })
  const saving = changeTicks(note, tasks('x', ' '))
  await vi.waitFor(() => expect(sayOffline).toHaveBeenCalled(), { timeout: 20_000 })
  await changeTicks(note, tasks(' ', ' '))

  let stored = tasks('x', ' ')
  fakeProcedures({
    'note.get': () => ({ id: 'a', content: stored }),
    'note.update': ({ content }: { content: string }) => {
      stored = content
      return { id: 'a', content }
    },
  })
  window.dispatchEvent(new Event('online'))
  await saving
  expect(stored).toBe(note.content)
})

test('every command in the menu of cards has an icon there', () => {
  const commands = Object.values(noteCommands).filter(({ menus }) => menus.some((menu) => menu === 'card'))
  const unknown = commands.filter(({ icon }) => flatCardIcon(icon) === 'info').map(({ icon }) => icon)
  // The pin has an animation in place of a drawing.
  expect(unknown).toEqual(['lets-icons:pin'])
})

test.each([
  [{}, 'now-a-note'],
  [{ isArchived: true }, 'update-successfully'],
  [{ isRecycle: true }, 'update-successfully'],
])('a converted note is said to be where it lies: %o', async (place, message) => {
  const note = toLegacyNote({ id: '1', content: 'Beans', createdAt: '', updatedAt: '' })
  const change = vi.fn(async () => [])
  await convertNotes([{ ...note, ...place }], change)
  expect(change.mock.lastCall).toContain(message)
})
