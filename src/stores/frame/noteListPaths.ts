import { normalizePath } from '../../platform/trailingSlash.ts'

/** Paths of the note lists, by the key that settings and older addresses use. */
export const NOTE_LIST_KEYS = {
  quenzo: '/',
  notes: '/notes',
  todo: '/todo',
  archived: '/archived',
  trash: '/trash',
  all: '/all',
} as const

export type NoteListKey = keyof typeof NOTE_LIST_KEYS

const isKey = (value: string | null): value is NoteListKey =>
  value !== null && Object.hasOwn(NOTE_LIST_KEYS, value)

const keys = Object.keys(NOTE_LIST_KEYS).filter(isKey)

const listAt = (path: string) => keys.find((key) => NOTE_LIST_KEYS[key] === normalizePath(path))

export const isNoteListPath = (path: string) => listAt(path) !== undefined

/** The note list of a page. Pages that are not lists themselves may name one in their query. */
export function noteListKeyOf(path: string, query: URLSearchParams): NoteListKey {
  const key = query.get('path')
  return listAt(path) ?? (isKey(key) ? key : 'quenzo')
}

export const currentNoteListKey = (): NoteListKey =>
  typeof window === 'undefined'
    ? 'quenzo'
    : noteListKeyOf(window.location.pathname, new URLSearchParams(window.location.search))

/** Older addresses name the list in the query of "/". Returns the current address, or null if it is not such a one. */
export function legacyNoteListRedirect(path: string, query: URLSearchParams): string | null {
  const key = query.get('path')
  if (normalizePath(path) !== '/' || !isKey(key) || key === 'quenzo') return null
  const others = new URLSearchParams(query)
  others.delete('path')
  return NOTE_LIST_KEYS[key] + (others.size > 0 ? `?${others}` : '')
}
