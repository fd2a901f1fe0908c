import { expect, test } from 'vitest'
import { type SuggestionData, suggestionKey } from '../marks/suggestions/suggestionData.ts'
import { blockSeparator, collectBlockSuggestion, type SuggestionEntry } from './collectBlockSuggestion.ts'
import { formatSuggestionDay } from './formatSuggestionDay.ts'

const data = (type: SuggestionData['type'], rest = {}): SuggestionData => ({
  id: 'a',
  createdAt: 0,
  userId: 'u',
  type,
  ...rest,
})
const text = (words: string, own: SuggestionData) => ({
  text: words,
  suggestion: true,
  [suggestionKey('a')]: own,
})
const block = (type: string, own: SuggestionData, words = '') => ({
  type,
  suggestion: own,
  children: [{ text: words }],
})

test.each([
  ['typed text', [text('abc', data('insert'))], { type: 'insert', newText: 'abc' }],
  [
    'a word typed over another',
    [text('old', data('remove')), text('new', data('insert'))],
    { type: 'replace', text: 'old', newText: 'new' },
  ],
  [
    'an empty line',
    [block('p', data('insert', { isLineBreak: true }))],
    { type: 'insert', newText: blockSeparator },
  ],
  [
    'a picture',
    [block('img', data('remove'))],
    { type: 'remove', text: ['', 'Image', ''].join(blockSeparator) },
  ],
  [
    'a table by its name, and the words of each line on their own',
    [
      {
        type: 'table',
        suggestion: data('remove'),
        children: [{ type: 'tr', children: [{ type: 'td', children: [{ text: 'cell' }] }] }],
      },
      block('p', data('remove'), 'one'),
      block('p', data('remove'), 'two'),
    ],
    {
      text: ['', 'Table', '', 'one', '', 'two', ''].join(blockSeparator),
    },
  ],
  [
    'a mark',
    [text('abc', data('update', { newProperties: { bold: true } }))],
    { type: 'update', newText: 'abc', newProperties: { bold: true } },
  ],
  [
    'a tag',
    [{ type: 'mention', value: 'x/y', [suggestionKey('a')]: data('remove'), children: [{ text: '' }] }],
    { text: 'x/y' },
  ],
  [
    'a date as it was written',
    [{ type: 'date', rawDate: 'soon', [suggestionKey('a')]: data('remove'), children: [{ text: '' }] }],
    { text: 'soon' },
  ],
])('the card of a suggestion shows %s', (_, nodes, card) => {
  expect(
    collectBlockSuggestion(
      'a',
      nodes.map((node, index) => [node, [index]]),
      [],
    ),
  ).toMatchObject(card)
})

test('the words of a removed line are shown once', () => {
  const line = {
    ...block('p', data('remove', { isLineBreak: true })),
    children: [text('one', data('remove'))],
  }
  const entries: SuggestionEntry[] = [
    [line, [0]],
    [line.children[0] ?? { text: '' }, [0, 0]],
  ]
  expect(collectBlockSuggestion('a', entries, [])?.text).toBe(`one${blockSeparator}`)
})

test.each([
  ['2026-05-30', 'May 30, 2026'],
  ['soon', 'soon'],
])('the day %s is shown as %s', (date, label) => {
  expect(formatSuggestionDay(date, new Date(2026, 4, 20, 23))).toBe(label)
})
