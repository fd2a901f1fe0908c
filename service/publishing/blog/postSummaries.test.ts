import { expect, test } from 'vitest'
import { postExcerpt, postTitle } from './postSummaries.ts'

const ownNote = 'https://notes.example/detail?id=8705754f-3fd2-4745-88da-7c7678147dcd'

test.each([
  [
    '# Soup\n\n## You need\n\n- beans\n- **salt.**\n\n1. Wash\n2. Boil\n\nDone #food',
    'You need · beans · salt. Wash · Boil · Done',
  ],
  [
    '| Day | Task |\n| --- | :-: |\n| Mon | a \\| b |\n\n- [x] done\n\nfirst\\\nsecond\n\n\u200b\n\n$$\n\\frac12\n$$\n\nend',
    'Day Task Mon a | b done · first second end',
  ],
  [
    'A ==sea==[^1] of $e^x$ and $\\frac12$, for $5 to $6, by [Ann][a]\n\n[^1]: Not shown\n[a]: https://ann.example',
    'A sea of e^x and, for $5 to $6, by Ann',
  ],
  ['- 一\n- 二。\n- 三', '一 · 二。 三'],
  [
    'For two\n\n<column_group>\n  <column width="50%">\n    Flour\n  </column>\n\n  <column width="50%">\n    Salt\n  </column>\n</column_group>\n\nMix',
    'For two Flour Salt Mix',
  ],
  [
    '> An e-mail on snake_case at -5 °C\n\n```\ncode\n```\n\nas `<b>`',
    'An e-mail on snake_case at -5 °C as <b>',
  ],
  [`${'<img src="/api/file/a.png" width="72%" />\n\n'.repeat(99)}By the sea`, 'By the sea'],
  [
    `After [the soup](${ownNote}), see ${ownNote}\n\n${ownNote}\n\nhttps://shop.example/detail?id=7`,
    'After the soup, see https://shop.example/detail?id=7',
  ],
  [`${'Boil it. '.repeat(24)}Serve`, `${'Boil it. '.repeat(23)}Boil it…`],
])('the excerpt of %j', (content, excerpt) => {
  expect(postExcerpt({ title: null, content })).toBe(excerpt)
})

test('a post without a title is called by its first words, and no emoji is cut', () => {
  expect(postTitle({ title: '', excerpt: `a${'🌱'.repeat(90)}` })).toBe(`a${'🌱'.repeat(39)}`)
})
