/*
 * Checks how an address is turned into the key of a note list, and which older addresses are
 * redirected to the list's own path.
 */
import { expect, test } from 'vitest'
import { legacyNoteListRedirect, noteListKeyOf } from './noteListPaths.ts'

// "toString" exists on every plain object by inheritance, so it must not pass as a key.
test.each([
  { path: '/notes/', query: '', key: 'notes' },
  { path: '/', query: 'path=notes', key: 'quenzo' },
  { path: '/detail', query: 'path=trash', key: 'trash' },
  { path: '/hub', query: '', key: 'quenzo' },
  { path: '/hub', query: 'path=toString', key: 'quenzo' },
])('$path with "$query" is a place of the list "$key"', ({ path, query, key }) => {
  expect(noteListKeyOf(path, new URLSearchParams(query))).toBe(key)
})

// "path=quenzo" already names the list at "/", so redirecting it would lead nowhere new.
test.each([
  { path: '/', query: 'path=notes&tagId=3', redirect: '/notes?tagId=3' },
  { path: '/', query: 'path=all', redirect: '/all' },
  { path: '/', query: 'path=quenzo', redirect: null },
  { path: '/', query: 'path=elsewhere', redirect: null },
  { path: '/notes', query: 'path=trash', redirect: null },
])('$path with "$query" leads to $redirect', ({ path, query, redirect }) => {
  expect(legacyNoteListRedirect(path, new URLSearchParams(query))).toBe(redirect)
})
