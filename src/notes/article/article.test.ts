import { expect, test } from 'vitest'
import { articlePreviewText } from './ArticleCardBody.tsx'
import { coverLabel } from './ArticleCover.tsx'

test.each([
  ['# On *trees*\n\nThey ~~grow~~ [slowly](a_(b)).', 'On trees', 'They grow slowly.'],
  ['![a](b.png)\n```js\ncode\n```\n- one-two\n> `three`', '', 'one-two three'],
  ['On trees', 'On trees', ''],
  ['---\ntags: [a]\n---\n\nOn <!-- all -->trees', '', 'On trees'],
  ['# Day 2026-12-25 - snow\n\nIt fell.', 'Day 2026-12-25 - snow', 'It fell.'],
  ['- [ ] Ask Lee[^1]\n- [x] Dig\n\n[^1]: By phone', '', 'Ask Lee Dig By phone'],
  ['Fall:\n\n$$\ns(t) = \\frac{g}{2} t^2\n$$\n\nWith $g$ in m/s.', '', 'Fall: With $g$ in m/s.'],
  ['| plant | sown |\n|:--|--:|\n| bean | June |', '', 'plant sown bean June'],
  [
    '# Plan \\[draft]\n\n<span style="color: red;">It</span> costs \\$5.\n![a \\[b\\]](c.png)',
    'Plan [draft]',
    'It costs $5.',
  ],
])('previews %j under the title %j', (markdown, title, preview) => {
  expect(articlePreviewText(markdown, title)).toBe(preview)
})

test.each([
  [0, '2024-07-01T12:00:00Z', ['01', '24']],
  [96, new Date(2007, 5), ['97', '07']],
  [97, 'no date', ['01', '∞']],
  [5, undefined, ['06', '∞']],
])('a cover with seed %d from %s has the label %j', (seed, createdAt, label) => {
  expect(coverLabel(seed, createdAt)).toEqual(label)
})
