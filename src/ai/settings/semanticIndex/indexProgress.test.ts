import { expect, test } from 'vitest'
import { isIndexing, percentIndexed } from './indexProgress.ts'

const status = { enabled: true, total: 80, indexed: 40, atLimit: false, usedChunks: 40, chunkLimit: 20_000 }

test.each([
  ['half of the notes', {}, true, 50],
  ['no notes', { total: 0, indexed: 0 }, false, 0],
  ['all notes', { indexed: 80 }, false, 100],
  ['a full index', { atLimit: true }, false, 50],
  ['no model', { enabled: false }, false, 50],
])('with %s', (_, change, isBusy, percent) => {
  expect(isIndexing({ ...status, ...change })).toBe(isBusy)
  expect(percentIndexed({ ...status, ...change })).toBe(percent)
})
