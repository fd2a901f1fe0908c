/** The lists of notes: the word that names them in settings and older addresses, and their path. */
export const NOTE_LIST_KEYS = {
  quenzo: '/',
  notes: '/notes',
  todo: '/todo',
  archived: '/archived',
  trash: '/trash',
  all: '/all',
} as const

export type NoteListKey = keyof typeof NOTE_LIST_KEYS

const isKey = (word: string | null): word is NoteListKey =>
  word !== null && Object.hasOwn(NOTE_LIST_KEYS, word)

const keys = Object.keys(NOTE_LIST_KEYS).filter(isKey)

/** Addresses that people type may end in a slash. */
export const withoutEnd = (path: string) => path.replace(/\/+$/, '') || '/'

const listAt = (path: string) => keys.find((key) => NOTE_LIST_KEYS[key] === withoutEnd(path))

export const isNoteListPath = (path: string) => listAt(path) !== undefined

/** The list that a screen works with. Those that show none may name one in their query. */
export function noteListKeyOf(path: string, query: URLSearchParams): NoteListKey {
  const named = query.get('path')
  return listAt(path) ?? (isKey(named) ? named : 'quenzo')
}

export const currentNoteListKey = (): NoteListKey =>
  typeof window === 'undefined'
    ? 'quenzo'
    : noteListKeyOf(window.location.pathname, new URLSearchParams(window.location.search))

/** Older addresses name the list in the query of "/". Answers today's address, or null for any other one. */
export function legacyNoteListRedirect(path: string, query: URLSearchParams): string | null {
  const named = query.get('path')
  if (withoutEnd(path) !== '/' || !isKey(named) || named === 'quenzo') return null
  const others = new URLSearchParams(query)
  others.delete('path')
  return NOTE_LIST_KEYS[named] + (others.size > 0 ? `?${others}` : '')
}
