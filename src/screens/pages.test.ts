import { expect, test } from 'vitest'
import { pageAt } from './pages.tsx'

test.each([
  ['/', '/'],
  ['/notes/', '/notes'],
  ['/detail', '/detail/*'],
  ['/detail/a/b', '/detail/*'],
  ['/details', undefined],
  ['/notes/1', undefined],
])('%s shows the page %s', (path, page) => {
  expect(pageAt(path)?.path).toBe(page)
})
