import { beforeEach, expect, test, vi } from 'vitest'
import { StorageListState } from './StorageListState.ts'
import { StorageState } from './StorageState.ts'

const stored = (key: string) => JSON.parse(localStorage.getItem(key) ?? 'null')

beforeEach(() => {
  localStorage.clear()
  vi.useRealTimers()
})

const sidebar = { order: [], apps: {} }

test.each([
  { text: null, initial: 30, value: 30 },
  { text: 'null', initial: 30, value: 30 },
  { text: '50', initial: 30, value: 50 },
  { text: 'abc', initial: 30, value: 'abc' },
  { text: '{}', initial: 30, value: 30 },
  { text: '{"id":1}', initial: null, value: { id: 1 } },
  { text: '"', initial: ['a'], value: ['a'] },
  { text: '{}', initial: ['a'], value: ['a'] },
  { text: '[null]', initial: sidebar, value: sidebar },
  {
    text: '{"order":["a"],"apps":null,"width":2}',
    initial: sidebar,
    value: { order: ['a'], apps: {}, width: 2 },
  },
])('a value whose default is $initial reads $text as $value', ({ text, initial, value }) => {
  if (text !== null) localStorage.setItem('stored', text)
  expect(new StorageState<unknown>({ key: 'stored', default: initial }).value).toEqual(value)
})

test('a value is validated before it is saved', () => {
  const width = new StorageState({ key: 'width', default: 200, validate: (value) => Math.min(value, 400) })
  width.save(500)
  expect([width.value, stored('width')]).toEqual([400, 400])
})

test('changes are written together, soon after the first or when the page is hidden', () => {
  vi.useFakeTimers()
  const draft = new StorageState({ key: 'draft', default: '', debounceMs: 400 })
  draft.save('o')
  vi.advanceTimersByTime(300)
  draft.save('on')
  vi.advanceTimersByTime(99)
  expect(stored('draft')).toBeNull()
  vi.advanceTimersByTime(1)
  expect(stored('draft')).toBe('on')

  draft.save('one')
  document.dispatchEvent(new Event('visibilitychange'))
  expect(stored('draft')).toBe('one')

  draft.save('one more')
  draft.clear()
  vi.advanceTimersByTime(1000)
  expect([draft.value, stored('draft')]).toEqual(['', null])
})

test("two tabs do not overwrite each other's items in a list", () => {
  const first = new StorageListState<string>({ key: 'notes' })
  const second = new StorageListState<string>({ key: 'notes' })
  first.push('from first')
  second.push('from second')
  first.push('again from first')
  expect(stored('notes')).toEqual(['from first', 'from second', 'again from first'])
  second.clear()
  expect([stored('notes'), second.list]).toEqual([['from first', 'again from first'], []])
  second.load()
  second.removeByFind((note) => note === 'from first')
  second.removeByFind((note) => note === 'unknown')
  first.save()
  expect(stored('notes')).toEqual(['again from first'])
  first.clear()
  expect(localStorage.getItem('notes')).toBeNull()
})

test('a list that does not fit into the storage is written later', () => {
  const logged = vi.spyOn(console, 'error').mockReturnValue()
  const notes = new StorageListState<string>({ key: 'notes' })
  const full = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('Full', 'QuotaExceededError')
  })
  notes.push('one')
  expect(logged).toHaveBeenCalledOnce()
  full.mockRestore()
  notes.push('two')
  expect(stored('notes')).toEqual(['one', 'two'])
})

test('a stored value that is not a list is read as an empty list', () => {
  localStorage.setItem('notes', '{"id":1}')
  expect(new StorageListState({ key: 'notes' }).list).toEqual([])
})

test('a list leaves out damaged items, which stay on the device', () => {
  const damaged = [{}, 7, { id: 'a' }, { id: 'b', files: {} }]
  localStorage.setItem('notes', JSON.stringify([null, ...damaged, { id: 'c', files: [] }]))
  const notes = new StorageListState({ key: 'notes', example: { id: '', files: [''] } })
  expect(notes.list).toEqual([{ id: 'c', files: [] }])
  notes.push({ id: 'd', files: [] })
  notes.removeByFind(({ id }) => id === 'c')
  expect(stored('notes')).toEqual([...damaged, { id: 'd', files: [] }])
})
