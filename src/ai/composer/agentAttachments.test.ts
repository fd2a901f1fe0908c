import { expect, test } from 'vitest'
import { isTextAttachment, pickAgentAttachments } from './agentAttachments.ts'

const file = (megabytes = 1) => ({ size: megabytes * 1024 ** 2 })
const many = (count: number) => Array.from({ length: count }, () => file())

test.each([
  ['eleven files', many(11), 0, many(10), { tooLarge: false, overflow: true }],
  ['a file of just the size', [file(100)], 9, [file(100)], { tooLarge: false, overflow: false }],
  ['one too large beside others', [file(150), file()], 0, [file()], { tooLarge: true, overflow: false }],
])('%s', (_, files, pending, selected, problems) => {
  expect(pickAgentAttachments(files, pending)).toEqual({ selected, ...problems })
})

test.each([
  ['Server.LOG', '', true],
  ['notes', 'text/x-notes', true],
  ['photo.png', 'image/png', false],
  ['log', '', false],
])('%s (%s) shows its text: %s', (name, type, isText) => {
  expect(isTextAttachment({ name, type })).toBe(isText)
})
