import { beforeEach, expect, test, vi } from 'vitest'
import { StorageListState } from './StorageListState.ts'
import { StorageState } from './StorageState.ts'

const stored = (key: string) => JSON.parse(localStorage.getItem(key) ?? 'null')

beforeEach(() => {
  localStorage.clear()
  vi.useRealTimers()
})

test.each([
  { text: null, value: 30 },
  { text: 'null', value: 30 },
  { text: '50', value: 50 },
  { text: 'abc', value: 'abc' },
])('a value reads $text as $value', ({ text, value }) => {
  if (text !== null) localStorage.setItem('size', text)
  expect(new StorageState({ key: 'size', default: 30 }).value).toBe(value)
})

test('a value is put into bounds before it is written', () => {
  const width = new StorageState({ key: 'width', default: 200, validate: (value) => Math.min(value, 400) })
  width.save(500)
  expect([width.value, stored('width')]).toEqual([400, 400])
})

test('debounced changes are written once, when they rest or when the page is left', () => {
  vi.useFakeTimers()
  const draft = new StorageState({ key: 'draft', default: '', debounceMs: 400 })
  draft.save('o')
  vi.advanceTimersByTime(300)
  draft.save('on')
  vi.advanceTimersByTime(399)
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

test('two pages leave each other what they have in a list', () => {
  const here = new StorageListState<string>({ key: 'notes' })
  const there = new StorageListState<string>({ key: 'notes' })
  here.push('from here')
  there.push('from there')
  here.push('again from here')
  expect(stored('notes')).toEqual(['from here', 'from there', 'again from here'])
  there.clear()
  expect([stored('notes'), there.list]).toEqual([['from here', 'again from here'], []])
  there.load()
  there.removeByFind((note) => note === 'from here')
  there.removeByFind((note) => note === 'unknown')
  here.save()
  expect(stored('notes')).toEqual(['again from here'])
  here.clear()
  expect(localStorage.getItem('notes')).toBeNull()
})

test('a list keeps what a full device refuses, and writes it once there is room', () => {
  const complaints = vi.spyOn(console, 'error').mockReturnValue()
  const notes = new StorageListState<string>({ key: 'notes' })
  const full = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('Full', 'QuotaExceededError')
  })
  notes.push('one')
  expect(complaints).toHaveBeenCalledOnce()
  full.mockRestore()
  notes.push('two')
  expect(stored('notes')).toEqual(['one', 'two'])
})

test('what is no list is read as an empty one', () => {
  localStorage.setItem('notes', '{"id":1}')
  expect(new StorageListState({ key: 'notes' }).list).toEqual([])
})
