import { expect, test } from 'vitest'
import { chineseFaces } from './cjkFontFaces.ts'

test('keeps the ranges of Chinese characters and marks', () => {
  const css = `@font-face { font-family: 'Other'; src: url(a.woff2); unicode-range: U+20-22,U+201C-201D,U+2026,U+4e00-4e10,U+ff01; }
    @font-face { font-family: 'Other'; src: url(b.woff2); unicode-range: U+0000-00FF; }`
  const faces = chineseFaces(css, 'Ours')
  expect(faces).not.toContain('Other')
  expect([...faces.matchAll(/unicode-range: ([^;]+)/g)].map(([, ranges]) => ranges)).toEqual([
    'U+201C-201D,U+2026,U+4e00-4e10,U+ff01',
    'U+10FFFF',
  ])
})
