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

test('describes an article by its first words', () => {
  expect(articleDescription('# Trip\n\n- [x] **pack**   `now`')).toBe('Trip · pack now')
  expect(articleDescription('![Sea](/api/file/a.png?share=b) At [the sea](/x)')).toBe('At the sea')
  expect(articleDescription(`${'![](/api/file/a.png?share=b)\n'.repeat(99)}By the sea`)).toBe('By the sea')
  expect(articleDescription('<img src="/api/file/a.png" width="3" /> <b>Low</b> &amp; high')).toBe(
    'Low & high',
  )
  expect(articleDescription('---\nrating: 5\n---\na <!-- not yet --> b')).toBe('a b')
  expect(articleDescription('word '.repeat(90))).toHaveLength(170)
  expect(articleDescription(`a${'🌱'.repeat(90)}`)).toBe(`a${'🌱'.repeat(84)}`)
})

test.each([
  ['', 1],
  [`${'字'.repeat(900)} ${'word '.repeat(110)}`, 3],
  ['word '.repeat(221), 2],
])('counts Chinese characters and words for the reading time', (content, minutes) => {
  expect(readingMinutes(content)).toBe(minutes)
})
