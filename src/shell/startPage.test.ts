import { expect, test } from 'vitest'
import { startPage, visitorPath } from './AppRoutes.tsx'

const entry = (href: string) => ({ title: href, href, icon: '' })
const items = [entry('/no-such-page'), entry('/notes'), entry('/')]

test.each([
  ['the bare address leads to the first page that exists', '/', items, '/notes'],
  ['a page is what was asked for', '/trash', items, undefined],
  ['a filter of the home page is too', '/?tagPath=work', items, undefined],
  ['the home page may be the first', '/', [entry('/'), entry('/notes')], undefined],
  ['everything may be hidden', '/', [], undefined],
])('%s', (_, address, items, start) => {
  expect(startPage(address, items)).toBe(start)
})

test.each([
  ['/share/abc', '/share/abc'],
  ['/@ann/n/abc', '/@ann/n/abc'],
  ['/ann', '/@ann'],
  ['/ann/n/abc', '/@ann/n/abc'],
  ['/a', undefined],
  ['/ann/b', undefined],
])('%s is the page for visitors %s', (path, page) => {
  expect(visitorPath(path)).toBe(page)
})
