import { expect, test } from 'vitest'
import { noteTexts, noteTitleOrFirstLine, searchSnippet, splitHighlights } from './noteHits.ts'

test('longer words are highlighted first', () => {
  expect(splitHighlights('Abba', 'a ab')).toEqual([
    { text: 'Ab', highlighted: true },
    { text: 'b', highlighted: false },
    { text: 'a', highlighted: true },
  ])
  expect(splitHighlights('1 * 2 (x)', '* (x')).toMatchObject([
    {},
    { text: '*', highlighted: true },
    {},
    { text: '(x' },
    {},
  ])
})

test.each([
  ['Mon Résumé', 'resume', 'Résumé'],
  ['Mon Re\u0301sume\u0301.', 'résumé', 'Re\u0301sume\u0301'],
  ['第１２３回', '123', '１２３'],
  ['قال مُحَمَّد لي', 'محمد', 'مُحَمَّد'],
  ['eine Straße', 'strass', 'Straß'],
  ['a é ガラス b', 'ガラス', 'ガラス'],
])('in "%s", "%s" marks "%s"', (text, query, marked) => {
  const runs = splitHighlights(text, query)
  expect(runs.map((run) => run.text).join('')).toBe(text)
  expect(runs.filter(({ highlighted }) => highlighted)).toEqual([{ text: marked, highlighted: true }])
})

test.each([
  [{ title: ' Plan ', content: 'text' }, 'Plan'],
  [{ title: null, content: '---\n\n# **Bold**\nnext' }, 'Bold'],
  [{ title: '', content: '<!-- layout {"align":"center"} -->\n\nOne' }, 'One'],
  [{ title: '', content: '***' }, 'Untitled'],
  [
    { title: '', content: '<callout icon="💡">\n\nA <mark>big</mark> `<b>` day\n\n</callout>' },
    'A big <b> day',
  ],
  [{ title: '', content: '*R\\&D* in snake\\_case' }, 'R&D in snake_case'],
  [{ title: '', content: '这个**重要**的[会议](https://example.org)' }, '这个重要的会议'],
  [{ title: '', content: 'Add #salt\u200Bto taste' }, 'Add salt to taste'],
  [{ title: '', content: '```mermaid\nflowchart LR\n```\nHow it goes' }, 'How it goes'],
  [{ title: '', content: '```mindmap\n# Garden\n```' }, 'Garden'],
  [{ title: '', content: '![](/api/file/a.png)\n\nThe ferry' }, 'The ferry'],
  [{ title: '', content: '<img src="/api/file/a.png" width="72%" />\n\nThe ferry' }, 'The ferry'],
  [
    { title: '', content: 'Call <span style="color: #FE0000;">B</span>en on <date value="2026-05-01" />' },
    'Call Ben on 2026-05-01',
  ],
  [{ title: '', content: 'line one\\\nline two' }, 'line one'],
  [{ title: '', content: '&#x20; C  G\n\nI walk the line' }, 'C G'],
  [{ title: '', content: 'x^2 \\[1] and $a*b*c$' }, 'x^2 [1] and $a*b*c$'],
  [{ title: '', content: '```py\ndef __init__(self):\n```' }, 'def __init__(self):'],
  [{ title: '', content: '|  |  |\n|---|:-:|\n| tea | 2 \\| 3 cups |' }, 'tea 2 | 3 cups'],
])('%j is titled %j', (note, title) => {
  expect(noteTitleOrFirstLine(note, 'Untitled')).toBe(title)
})

test('a snippet shows the first word that was found', () => {
  const text = `${'word '.repeat(100)}needle ${'more '.repeat(100)}`
  expect(searchSnippet(text, 'NEEDLE')).toMatch(/^…word .*needle more/)
  expect(searchSnippet('short needle', 'needle')).toBe('short needle')
  const marked = 'قَالَ '.repeat(300)
  expect(searchSnippet(`${marked}مُحَمَّد ${marked}`, 'محمد').indexOf('مُحَمَّد')).toBeLessThan(50)
})

test.each([
  ['Berlin', 'Berlins Mauer', 'mauer', 'Berlins Mauer'],
  ['Plan', '# Plan\n\nBuy *milk*', 'plan', 'Buy milk'],
  ['Buy milk', 'Buy milk', 'milk', ''],
  ['Plan', 'Plan\n\n- [x] ask Lee\n  - [ ] by phone', 'x', 'ask Lee by phone'],
  ['Buy milk', '<callout icon="💡">\n\nBuy milk\n\n</callout>', 'milk', ''],
  ['Große Straße', 'Große Straße\nBrot', 'x', 'Brot'],
  ['Plan', 'Plan\n\n```html\n<mark>\n```\n\n| a | b |\n|---|---|', 'x', '<mark> a b'],
  ['Plan', 'Plan\n\n> if _x_ > 1, f_n in C#\n\n```\nn >= 2*k_1\n```', 'x', 'if x > 1, f_n in C# n >= 2*k_1'],
  ['牛乳', '牛乳を買う', '牛乳', '牛乳を買う'],
  ['Plan', 'Plan\n\nAsk [Lee](/detail?id=1) at [work](https://b.c)', 'b.c', 'Ask Lee at work (https://b.c)'],
  ['', '[Hall](https://b.c/a_(d)#e), issue # 5', 'b.c', 'Hall (https://b.c/a_(d)#e), issue # 5'],
])('below "%s", "%s" shows no word twice, and whole words', (title, content, query, snippet) => {
  const { text, repeated } = noteTexts({ title, content }, 'Untitled')
  expect(searchSnippet(text, query, repeated)).toBe(snippet)
})

test('a word that is cut off in the title is shown below it', () => {
  const line = `The needle ${'and more '.repeat(9)}hay ${'and more '.repeat(9)}`.trim()
  expect(searchSnippet(line, 'hay needle', line.length)).toMatch(/^…and more .*hay and/)
  expect(searchSnippet(line, 'needle', line.length)).toBe('')
})
