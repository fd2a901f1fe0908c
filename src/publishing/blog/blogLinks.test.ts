import { expect, test } from 'vitest'
import { filterPath } from './blogLinks.ts'

test.each([
  ['?page=3', { kind: 'articles' }, '/@ann?kind=articles'],
  ['?kind=notes&page=3', { kind: 'all' }, '/@ann'],
  ['?page=2', { page: 1 }, '/@ann?page=1'],
  ['?kind=notes&q=a&tag=b&year=2020', { q: undefined, tag: undefined, year: undefined }, '/@ann?kind=notes'],
  ['?kind=notes', { tag: 'all', q: 'all' }, '/@ann?kind=notes&tag=all&q=all'],
  ['', { tag: 'a/b c' }, '/@ann?tag=a%2Fb+c'],
])('from "%s", %j leads to %s', (search, changes, path) => {
  expect(filterPath('ann', search, changes)).toBe(path)
})
