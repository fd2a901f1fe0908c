import { expect, test } from 'vitest'
import { readNote } from '../markdown/openNote.ts'
import { placeInDocument } from './capture/takeOverCaret.ts'
import { matchingTags } from './controls/matchingTags.ts'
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
  ['at the head of the feed', {}, 'card'],
  ['on a phone without a dialog', { isWide: false }, 'card'],
  ['enlarged by itself', { isFullscreen: true }, 'page'],
  ['in a dialog', { isInDialog: true }, 'dialog'],
  ['in a dialog of a phone', { isInDialog: true, isWide: false }, 'sheet'],
  ['made small by its host', { fullscreen: false, isFullscreen: true }, 'dialog'],
  ['drawn up on a phone', { fullscreen: true, isWide: false }, 'sheet'],
])('an editor %s', (_, place, kind) => {
  expect(frameShape({ ...page, ...place }).kind).toBe(kind)
})

test.each([
  ['', ['work', 'Work/Project', 'idea']],
  ['#wo', ['work', 'Work/Project']],
  ['##wo', []],
])('the search "%s" finds %j', (search, found) => {
  expect(matchingTags(['work', 'Work/Project', 'idea'], search)).toEqual(found)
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
  // Between the signs of Markdown there is no such place.
  ['a *|*bold** c', undefined, undefined],
])('the caret of "%s" is found in the document', (text, path, offset) => {
  const caret = text.indexOf('|')
  const written = text.replace('|', '')
  expect(placeInDocument(written, caret, readNote(written))).toEqual(path && { path, offset })
})
