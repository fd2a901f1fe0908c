import { expect, test } from 'vitest'
import { articleDescription, articleTitle, readingMinutes, titleAboveText } from './articleFacts.ts'

test.each([
  ['a title of its own', { title: 'Plan', content: '# Other' }, 'Plan'],
  [
    'the first main heading',
    { title: '', content: 'Hello\n\n## Part\n\n#  Trip to the sea \n\n# Second' },
    'Trip to the sea',
  ],
  [
    'a heading as it is read',
    { title: '', content: '# The *real* use of `<b>` & [links](/x), **not** snake_case or 2 \\* 3 \\* 4' },
    'The real use of <b> & links, not snake_case or 2 * 3 * 4',
  ],
  [
    'no comment in code',
    { title: '', content: 'Restart it:\n\n```sh\n# stop it first\n```\n\n# Updates' },
    'Updates',
  ],
  ['nothing', { title: '', content: '#tag only' }, ''],
])('titles an article by %s', (_, note, title) => {
  expect(articleTitle(note)).toBe(title)
})

test.each([
  ['Plan', 'We go.', 'Plan'],
  ['Plan', '# Why\n\nWe go.', 'Plan'],
  ['Plan', '![](a.png)\n\n# Plan', ''],
  ['The *real* Plan', '![](a.png)\n\n# The *real* Plan', ''],
  ['The real Plan', '![](a.png)\n\n# The *real* Plan', ''],
  ['Plan', 'Plan for May', ''],
  [null, 'We go.', ''],
])('a note called %j with the text %j is headed %j', (title, content, heading) => {
  expect(titleAboveText({ title, content })).toBe(heading)
})

test.each([
  ['# Trip\n\n- [x] **pack**   `now`', 'pack now'],
  ['# Trip', 'Trip'],
  ['![Sea](/api/file/a.png?share=b) At [the sea](/x)', 'At the sea'],
  [`${'![](/api/file/a.png?share=b)\n'.repeat(99)}By the sea`, 'By the sea'],
  ['<img src="/api/file/a.png" width="3" /> <b>Low</b> &amp; high', 'Low & high'],
  ['---\nrating: 5\n---\na <!-- not yet --> b', 'a b'],
  ['word '.repeat(90), 'word '.repeat(34)],
  [`a${'🌱'.repeat(90)}`, `a${'🌱'.repeat(84)}`],
  ['Next on <date value="2026-12-28" />, at noon.', 'Next on 2026-12-28, at noon.'],
  ['Trips are fun.', 'Trips are fun.', 'Trip'],
  ['Trip\n\nWe left', 'We left', 'Trip'],
])('an article is described by its first words after the title', (content, description, title = '') => {
  expect(articleDescription({ title, content })).toBe(description)
})

test.each([
  ['', 1],
  [`${'字'.repeat(900)} ${'word '.repeat(110)}`, 3],
  ['word '.repeat(221), 2],
])('counts Chinese characters and words for the reading time', (content, minutes) => {
  expect(readingMinutes(content)).toBe(minutes)
})
