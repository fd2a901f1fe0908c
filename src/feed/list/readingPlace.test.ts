import { beforeEach, expect, test } from 'vitest'
import { rememberPlace, takePlace } from './readingPlace.ts'

beforeEach(() => sessionStorage.clear())

test('each list has its place, for one return', () => {
  rememberPlace(640, '/')
  rememberPlace(80, '/all?tagPath=work')
  expect(takePlace('/trash', true)).toBeUndefined()
  expect(takePlace('/all?tagPath=work', false)).toBeUndefined()
  expect([takePlace('/', true), takePlace('/', true)]).toEqual([640, undefined])
})

test('a plain number is for the list that comes next', () => {
  sessionStorage.setItem('restore-scroll-position', '640')
  rememberPlace(80, '/')
  expect(takePlace('/', false)).toBe(640)
  expect(sessionStorage.getItem('restore-scroll-position')).toBeNull()
})
