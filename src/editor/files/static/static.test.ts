import { expect, test } from 'vitest'
import type { EditorDocument } from '../../document/document.ts'
import { DocxExportKit } from './DocxExportKit.tsx'
import { renderDocument } from './renderDocument.ts'

async function render(block: object, plugins?: typeof DocxExportKit) {
  const blocks = [{ id: 'x1', children: [{ text: 'a' }], ...block }] as unknown as EditorDocument
  const page = document.createElement('div')
  page.innerHTML = await renderDocument(blocks, plugins)
  return page
}

test.each([
  ['a heading holds its anchor', { type: 'h2' }, 'h2 > a#x1'],
  [
    'the first number has no start',
    { type: 'p', indent: 1, listStyleType: 'decimal' },
    'ol:not([start]) > li',
  ],
  ['a later one has', { type: 'p', indent: 1, listStyleType: 'decimal', listStart: 3 }, 'ol[start="3"] > li'],
  [
    'a done task',
    { type: 'p', indent: 1, listStyleType: 'todo', checked: true },
    '[data-state="checked"] svg',
  ],
  ['a bullet is the block itself', { type: 'p', indent: 2, listStyleType: 'disc' }, 'p[style*="list-item"]'],
  ['a wrong formula', { type: 'equation', texExpression: '\\frac{' }, '.katex-error'],
  [
    'a column behind a merged header cell is aligned',
    {
      type: 'table',
      children: [
        {
          type: 'tr',
          children: [
            { type: 'th', colSpan: 2, children: [{ text: 'a' }] },
            { type: 'th', columnAlign: 'right', children: [{ text: 'b' }] },
          ],
        },
      ],
    },
    'th:last-child[style*="text-align:right"], th:last-child[style*="text-align: right"]',
  ],
  ['a removed file', { type: 'file', url: '/a', suggestion: { id: '1', type: 'remove' } }, '[data-removed]'],
  [
    'a link that runs a script',
    { type: 'p', children: [{ type: 'a', url: 'javascript:x', children: [{ text: 'a' }] }] },
    'a:not([href])',
  ],
])('%s', async (_, block, selector) => {
  expect((await render(block)).querySelector(selector)).not.toBeNull()
})

test.each(['Lake', 2024])('a caption from another program is shown whole: %j', async (caption) => {
  expect((await render({ type: 'video', url: '/a', caption })).querySelector('figcaption')?.textContent).toBe(
    String(caption),
  )
})

test('a callout without an emoji shows the light bulb', async () => {
  expect((await render({ type: 'callout' })).textContent).toBe('💡a')
})

test('a tag keeps its sign, which may be that of a number', async () => {
  const clone = { type: 'mention', value: '3', children: [{ text: '' }] }
  expect((await render({ type: 'p', children: [clone] })).textContent).toContain('#3')
})

test('code in Word has its own colours and spaces', async () => {
  const line = { type: 'code_line', children: [{ text: 'return 1 // a  b' }] }
  const page = await render({ type: 'code_block', lang: 'javascript', children: [line] }, DocxExportKit)
  expect(page.textContent).toContain('//\u00A0a\u00A0\u00A0b')
  const keyword = [...page.querySelectorAll('span')].findLast(({ textContent }) => textContent === 'return')
  expect(keyword?.style.color).toBe('rgb(215, 58, 73)')
  // Both kits share their plugins, which must not take over each other's components.
  expect((await render({ type: 'callout' })).querySelector('table')).toBeNull()
})
