import { expect, test } from 'vitest'
import { withTokenQuery } from './fileUrls.ts'

const origin = window.location.origin

test.each([
  ['/api/file/a.mp4', 'session:ann', `${origin}/api/file/a.mp4?token=session%3Aann`],
  ['/api/file/a.mp4?v=2', 'x', `${origin}/api/file/a.mp4?v=2&token=x`],
  [`${origin}/api/file/a.mp4`, 'x', `${origin}/api/file/a.mp4?token=x`],
  ['/api/file/a.mp4', null, `${origin}/api/file/a.mp4`],
  ['blob:http://localhost/1', 'x', 'blob:http://localhost/1'],
  // Other hosts must not get the token, even if they look similar.
  ['https://other.example/a.mp4', 'x', 'https://other.example/a.mp4'],
  ['//other.example/a.mp4', 'x', 'http://other.example/a.mp4'],
  [`${origin}@other.example/a.mp4`, 'x', `${origin}@other.example/a.mp4`],
])('%s with the token %s is %s', (address, token, expected) => {
  expect(withTokenQuery(address, token)).toBe(expected)
})
