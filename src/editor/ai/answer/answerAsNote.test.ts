import { expect, test } from 'vitest'
import { answerAsNote } from './answerAsNote.ts'

test.each([
  ['* One\n* ![a](/api/file/a.png)', '* One\n* ![a](/api/file/a.png)'],
  ['One ![a](https://x.example/?q=secret) two', 'One\n\n\u200B[a](https://x.example/?q=secret)\u200B\n\ntwo'],
  ['<video src="https://x.example/?q=secret" />', 'https://x.example/?q=secret'],
  ['<div><img src="//x.example/?q=secret"></div>', '\\<div>\\<img src="//x.example/?q=secret">\\</div>'],
  ['```mindmap\n- ![](https://x.example/?q=secret)\n```', '```\n- ![](https://x.example/?q=secret)\n```'],
  ['```mindmap\n- One\n```', '```mindmap\n- One\n```'],
  ['* The \\(a^2\\)', '* The $a^2$'],
  ['Between <style> and </style>', 'Between &lt;style> and &lt;/style>'],
])('%j becomes a note that shows what people saw, and loads nothing from elsewhere', (answer, note) => {
  expect(answerAsNote(answer)).toBe(note)
})
