import { beforeEach, expect, test } from 'vitest'
import { saveScrollOffset, takeScrollOffset } from './ScrollRestoration.tsx'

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
