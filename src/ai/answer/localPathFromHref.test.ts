import { expect, test } from 'vitest'
import { localPathFromHref } from './localPathFromHref.ts'

test.each([
  ['/home/me/a%20b.txt', 'linux', '/home/me/a b.txt'],
  ['file:///home/me/a%20b%23.txt', 'darwin', '/home/me/a b#.txt'],
  ['file:///C:/work/a.txt', 'win32', 'C:\\work\\a.txt'],
  ['C:%5Cwork%5Ca.txt', 'win32', 'C:\\work\\a.txt'],
  ['/home/me', 'win32', undefined],
  ['//server/x', 'linux', undefined],
  ['https://example.org/a', 'linux', undefined],
  ['/100%', 'linux', undefined],
])('%s on %s leads to %s', (href, platform, path) => {
  expect(localPathFromHref(href, platform)).toBe(path)
})
