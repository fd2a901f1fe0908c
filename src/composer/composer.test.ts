import { expect, test } from 'vitest'
import { parseNote } from '../editor/markdown/parseNote.ts'
import { findCaretPoint } from './capture/transferCaret.ts'
import { matchingTags } from './controls/HashtagPicker.tsx'
import { frameShape } from './frame/frameShape.ts'
import { hasVisibleText } from './hasVisibleText.ts'

const page = {
  mode: 'create',
  isWide: true,
  isInDialog: false,
  isFullscreen: false,
  showTopToolbar: false,
} as const

test.each([
  ['at the top of the feed', {}, 'card'],
  ['on a phone without a dialog', { isWide: false }, 'card'],
  ['expanded by its own button', { isFullscreen: true }, 'page'],
  ['in a dialog', { isInDialog: true }, 'dialog'],
  ['in a dialog on a phone', { isInDialog: true, isWide: false }, 'sheet'],
  ['collapsed by its parent', { fullscreen: false, isFullscreen: true }, 'dialog'],
  ['expanded on a phone', { fullscreen: true, isWide: false }, 'sheet'],
])('a composer %s', (_, state, kind) => {
  expect(frameShape({ ...page, ...state }).kind).toBe(kind)
})

test.each([
  ['', ['work', 'Work/Project', 'İstanbul']],
  ['ist', ['İstanbul']],
  ['#wo', ['work', 'Work/Project']],
  ['##wo', []],
])('the search "%s" finds %j', (search, found) => {
  expect(matchingTags(['work', 'Work/Project', 'İstanbul'], search)).toEqual(found)
})

test.each([
  ['\u200B\uFEFF \n', false],
  [undefined, false],
  ['\u200Ba', true],
])('%j has visible text: %s', (text, isVisible) => {
  expect(hasVisibleText(text)).toBe(isVisible)
})

test.each([
  ['one |two', [0, 0], 4],
  ['one\n\ntw|o', [1, 0], 2],
  ['a **bo|ld** c', [0, 1], 2],
  ['* [ ] mi|lk', [0, 0], 2],
  // Inside Markdown syntax there is no such point.
  ['a *|*bold** c', undefined, undefined],
])('finds the caret of "%s" in the document', (text, path, offset) => {
  const caret = text.indexOf('|')
  const written = text.replace('|', '')
  expect(findCaretPoint(written, caret, parseNote(written))).toEqual(path && { path, offset })
})
