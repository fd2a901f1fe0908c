import { expect, test } from 'vitest'
import { findAddress } from './findAddress.ts'

test.each([
  ['https://x.y/a', 'https://x.y/a'],
  ['https://x.y/a.', 'https://x.y/a'],
  ['(https://x.y),', 'https://x.y'],
  ['“https://x.y/?a=b?”', 'https://x.y/?a=b'],
  ['https://x.y/Set_(music))', 'https://x.y/Set_(music)'],
  ['（https://x.y）。', 'https://x.y'],
  ['见https://x.y', 'https://x.y'],
  ['http://localhost:3000', 'http://localhost:3000'],
  ['http://nas/photos', 'http://nas/photos'],
  ['tel:+43-1-234', 'tel:+43-1-234'],
  ['mailto:me@x.y?subject=a', 'mailto:me@x.y?subject=a'],
  ['[docs](https://x.y', undefined],
  ['https://...', undefined],
  ['javascript:alert(1)', undefined],
  ['tel:', undefined],
  ['/path', undefined],
  ['', undefined],
])('%s holds the address %s', (word, url) => {
  expect(findAddress(word)?.url).toBe(url)
})
