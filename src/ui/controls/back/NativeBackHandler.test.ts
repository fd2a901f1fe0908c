import { expect, test } from 'vitest'
import { nativeBackTarget } from './NativeBackHandler.tsx'

test.each([
  ['/settings', '?tab=basic', '/settings'],
  ['/settings', '', '/'],
  ['/apps/abc', '?tab=basic', '/apps'],
  ['/notes', '', '/'],
  ['/', '', undefined],
  ['/signin', '', undefined],
])('a back gesture at %s%s leads to %s', (path, query, target) => {
  expect(nativeBackTarget(path, query)).toBe(target)
})
