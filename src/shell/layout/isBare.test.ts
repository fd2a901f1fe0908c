import { expect, test } from 'vitest'
import { isBare } from './isBare.ts'

test.each(['/signin', '/@ann', '/blog', '/blog/ann', '/share/1', '/ai-share/1'])(
  '%s fills the window',
  (path) => {
    expect(isBare(path)).toBe(true)
  },
)

test.each(['/', '/blogx', '/settings', '/signin/2'])('%s stands in the frame', (path) => {
  expect(isBare(path)).toBe(false)
})
