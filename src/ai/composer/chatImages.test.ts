import { expect, test } from 'vitest'
import { pickChatImages } from './chatImages.ts'

const megabyte = 1024 ** 2
const png = (megabytes = 1) => ({ type: 'image/png', size: megabytes * megabyte })
const svg = { type: 'image/svg+xml', size: 10 }
const fine = { unsupported: false, tooLarge: false, overflow: false }

test.each([
  ['five pictures', [png(), png(), png(), png(), png()], 0, 4, { ...fine, overflow: true }],
  ['three beside three others', [png(), png(), png()], 3, 1, { ...fine, overflow: true }],
  ['a large one and a drawing', [png(3), svg], 0, 0, { ...fine, unsupported: true, tooLarge: true }],
  ['one of just the size', [png(2)], 0, 1, fine],
])('%s', (_, files, pending, selected, problems) => {
  const picked = pickChatImages(files, pending)
  expect(picked).toEqual({ selected: files.slice(0, selected), ...problems })
})
