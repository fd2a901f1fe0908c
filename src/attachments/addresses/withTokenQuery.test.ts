import { expect, test } from 'vitest'
import { withTokenQuery } from './withTokenQuery.ts'

const origin = window.location.origin

test.each([
  ['/api/file/a.mp4', 'session:ann', `${origin}/api/file/a.mp4?token=session%3Aann`],
  ['/api/file/a.mp4?v=2', 'x', `${origin}/api/file/a.mp4?v=2&token=x`],
  [`${origin}/api/file/a.mp4`, 'x', `${origin}/api/file/a.mp4?token=x`],
  ['/api/file/a.mp4', null, `${origin}/api/file/a.mp4`],
  ['blob:http://localhost/1', 'x', 'blob:http://localhost/1'],
  // Hosts that only look like the service's, or stand in a note of somebody else, learn nothing.
  ['https://other.example/a.mp4', 'x', 'https://other.example/a.mp4'],
  ['//other.example/a.mp4', 'x', 'http://other.example/a.mp4'],
  [`${origin}@other.example/a.mp4`, 'x', `${origin}@other.example/a.mp4`],
])('%s with the token %s is %s', (address, token, expected) => {
  expect(withTokenQuery(address, token)).toBe(expected)
})
