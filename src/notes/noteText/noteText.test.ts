import { expect, test } from 'vitest'
import { fnv1aHash } from '../../contracts/notes/fnv1aHash.ts'
import { noteTitle } from '../../contracts/notes/noteTitle.ts'
import { headingOutline } from '../../markdown/outline/headingOutline.ts'
import { flatCardIcon } from '../card/CardIcon.tsx'
import { isAttachmentReferenced, noteCoverImage } from './noteImages.ts'

test.each([
  ['  A title ', 'text', 'A title'],
  [' ', '#work\n\n**Bold** _word_ and `code`\nmore', 'Bold word and code'],
  [undefined, '## ![plan](a_(b).png) [link](https://a.b) <u>x</u>', 'plan link x'],
  [null, '> quoted', 'quoted'],
  [null, '- tea - or coffee', 'tea - or coffee'],
  [null, '- [ ] \n- [x] buy tea\n- [ ] drink it', 'buy tea'],
  [undefined, '#one\n   \n![](a.png)', ''],
  ['', '_One_ a_b_c where 0 < b and c > 1', 'One a_b_c where 0 < b and c > 1'],
  ['', '```js\nrun()\n```\n\nHow it **runs**', 'How it runs'],
  ['', '```py\ndef __init__(self):\n```', 'def __init__(self):'],
  ['', '```html\n<div class="a">\n```', '<div class="a">'],
  ['', '```mindmap\n# Garden\n```', 'Garden'],
  ['', '$$\nx^2\n$$\n\n```one``` $$line$$\nmore', 'one $$line$$'],
  ['', '|  |  |\n|---|:-:|\n| tea | 2 \\| 3 cups |', 'tea 2 | 3 cups'],
  ['', 'Plan \\[draft] costs \\$5 &amp; 2 \\* 3 \\* `a_b_c` &#x20;', 'Plan [draft] costs $5 & 2 * 3 * a_b_c'],
  ['', '---\ntitle: x\ntags: [a]\n---\n\n<!-- for\nlater -->\nHello', 'Hello'],
  ['', '茶*、米* und *Tee*', '茶*、米* und Tee'],
  ['', '* * *\n\n5 * 3 * 2 is *thirty*', '5 * 3 * 2 is thirty'],
  ['', '<span style="font-family: a_b_c;">One</span> <u>**two**</u>\u200B', 'One two'],
])('the title %j over %j is %j', (title, content, shown) => {
  expect(noteTitle(title, content)).toBe(shown)
})

test.each([
  [
    '# One\n```\n# code\n```\n#tag\n## Two ##\n#### Four\n### **Three**##',
    [
      [1, 'One'],
      [2, 'Two'],
      [3, 'Three'],
    ],
  ],
  [
    '## A\\_b\\_c <span style="color: red;">d</span> <3\n## &lt;u>',
    [
      [2, 'A_b_c d <3'],
      [2, '<u>'],
    ],
  ],
  [
    '```npm i```\n## C\\#\n## Café#\n````\n```\n# code\n````\n## Two',
    [
      [2, 'C#'],
      [2, 'Café#'],
      [2, 'Two'],
    ],
  ],
  ['text\n<h2 class="x">In <b>HTML</b></h2>\n<H4>no</H4>', [[2, 'In HTML']]],
  ['# \n<h1>a</h1>', [[1, 'a']]],
])('finds the headings of %j', (content, headings) => {
  expect(headingOutline(content)).toEqual(headings.map(([depth, text], index) => ({ depth, text, index })))
})

test('the cover of a note is the chosen one, else its first image', () => {
  const content = '<img src="/html.png"> ![a](</first.png> "title") ![b](/second.png)'
  const attachments = [{ id: 7, path: '/api/file/cover.png' }]
  expect(noteCoverImage({ content, attachments, metadata: { coverUrl: '/x', coverAttachmentId: 7 } })).toBe(
    '/x',
  )
  expect(noteCoverImage({ content, attachments, metadata: { coverAttachmentId: '7' } })).toBe(
    '/api/file/cover.png',
  )
  expect(noteCoverImage({ content, attachments, metadata: { coverAttachmentId: 8 } })).toBe('/first.png')
  expect(noteCoverImage({ content: "<IMG alt='' src='/html.png'>" })).toBe('/html.png')
  expect(noteCoverImage({})).toBeNull()
})

test.each([
  ['/api/file/a%20plan.png', '![](https://other.host/api/file/a plan.png?x=1)', false],
  ['/api/file/a%20plan.png', '![](https://other.host/api/file/a%20plan.png?thumbnail=true)', true],
  ['/api/file/a.png', '<img src="/api/file/a.png">', true],
  ['/api/file/a.png', '[a](/api/file/a.png)', false],
  ['/api/file/a.png', '![a \\[b\\] [c]](/api/file/a.png)', true],
  ['/api/file/a.zip', '<file src="https://b.c/api/file/a.zip" isUpload="true" name="a.zip" />', true],
  ['/api/file/a.mp4', '<video src="/api/file/a.mp4" />', true],
  ['/api/file/longer-name.png', '![](longer-name.png)', true],
  ['/api/file/name.png', '![](name.png)', false],
  ['/api/file/%.png', '![](/api/file/%.png)', true],
  [undefined, '![](undefined)', false],
])('isAttachmentReferenced: %j in %j is %j', (path, content, isShown) => {
  expect(isAttachmentReferenced(content, { path })).toBe(isShown)
})

test('hashes are stable, and an unknown icon has a fallback', () => {
  expect([fnv1aHash(''), fnv1aHash('a'), fnv1aHash('笔记')]).toEqual([2166136261, 3826002220, 1060473289])
  expect(flatCardIcon('constructor')).toBe('info')
})

// Regular expressions that backtrack would block the feed: every card computes its title.
test.each(['![', '[a](', '**', '*a ', '`', '<', '# ', '#'])(
  'a long line of %j is parsed in linear time',
  { timeout: 10_000 },
  (part) => {
    const line = `# ${part.repeat(200_000 / part.length)}x`
    expect(noteTitle('', line)).not.toBe('')
    expect(headingOutline(line).length).toBeLessThan(2)
    expect(noteCoverImage({ content: line })).toBeNull()
  },
)
