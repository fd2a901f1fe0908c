import { beforeEach, expect, test } from 'vitest'
import { keepScrollOffsetsOf, saveScrollOffset, takeScrollOffset } from './scrollOffsets.ts'

beforeEach(() => sessionStorage.clear())

test('each list restores its scroll position once', () => {
  saveScrollOffset(640, '/')
  saveScrollOffset(80, '/all?tagPath=work')
  expect(takeScrollOffset('/trash', true)).toBeUndefined()
  expect(takeScrollOffset('/all?tagPath=work', false)).toBeUndefined()
  expect([takeScrollOffset('/', true), takeScrollOffset('/', true)]).toEqual([640, undefined])
})

test('a number without an address applies to the next list', () => {
  sessionStorage.setItem('restore-scroll-position', '640')
  saveScrollOffset(80, '/')
  expect(takeScrollOffset('/', false)).toBe(640)
  expect(sessionStorage.getItem('restore-scroll-position')).toBeNull()
})

test.each([
  ['the same user, after a reload', 'ann', 80],
  ['the next user', 'ben', undefined],
  ['nobody, after a sign-out', '', undefined],
])('a list that Ann has read opens for %s at %s', (_, userId, offset) => {
  keepScrollOffsetsOf('ann')
  saveScrollOffset(80, '/all?tagPath=illness')
  keepScrollOffsetsOf(userId)
  expect(takeScrollOffset('/all?tagPath=illness', true)).toBe(offset)
})
