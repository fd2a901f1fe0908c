import { expect, test } from 'vitest'
import { findRefusal, mediaTypeOf } from './mediaLimits.ts'

const file = (name: string, type = '', size = 1) => ({ name, type, size })
const png = file('a.png', 'image/png')
const mega = 1024 ** 2

test.each([
  ['three pictures', [png, png, png], undefined],
  ['four pictures', [png, png, png, png], { code: 'TOO_MANY_FILES', max: 3, category: 'image' }],
  [
    'a large one',
    [png, { ...png, name: 'b', size: 4 * mega + 1 }],
    { code: 'TOO_LARGE', name: 'b', limit: 4 * mega },
  ],
  ['a text that is just small enough', [file('a.txt', 'text/plain', 64 * 1024)], undefined],
  ['texts', Array(6).fill(file('a.txt', 'text/plain')), { code: 'TOO_MANY_FILES', max: 1, category: 'text' }],
  [
    'one of each',
    [png, png, file('a.txt'), file('a.mp3'), file('a.PDF'), file('a.mp4')],
    { code: 'TOO_MANY_FILES', max: 5 },
  ],
  [
    'a type that is named like a limit',
    [file('a', 'blob/x'), file('b', 'pdf/x')],
    { code: 'TOO_MANY_FILES', max: 1, category: 'blob' },
  ],
])('checks %s before inserting', (_, files, refusal) => {
  expect(findRefusal(files)).toEqual(refusal)
})

test.each([
  [file('a.mp4'), 'video'],
  [file('a', 'audio/ogg'), 'audio'],
  [file('a.xyz'), 'file'],
])('inserts %j as %s', (given, type) => expect(mediaTypeOf(given)).toBe(type))
