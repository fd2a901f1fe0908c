import { expect, test } from 'vitest'
import { formatShareFileSize } from './formatShareFileSize.ts'

test.each([
  [0, '0 B'],
  [1023, '1023 B'],
  [1024, '1.0 KB'],
  [1_048_575, '1024.0 KB'],
  [1_048_576, '1.0 MB'],
  [3_221_225_472, '3072.0 MB'],
])('%d bytes are %s', (bytes, text) => {
  expect(formatShareFileSize(bytes)).toBe(text)
})
