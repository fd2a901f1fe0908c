import { NodeApi } from 'platejs'
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { openEditor } from '../testEditor.tsx'
import { BlockErrorBoundary } from './BlockErrorBoundary.tsx'
import { parseWholeNote } from './longNotes/UnparsedText.ts'

const kinds = [
  'Some text #tag with $x$ and <date value="2026-01-01"></date>',
  '# Heading',
  '- item\n  - nested',
  '- [ ] task',
  '> quote',
  '```js\ncode\n```',
  '<callout icon="💡">\n\nnote\n\n</callout>',
  '| a | b |\n| --- | --- |\n| c | d |',
  '<toggle>fold</toggle>',
  '<column_group>\n\n<column width="50%">\n\nleft\n\n</column>\n\n<column width="50%">\n\nright\n\n</column>\n\n</column_group>',
  '$$\nx\n$$',
  '<toc />',
  '---',
]

test('a letter renders its own block, and the pointer none', async () => {
  // On narrow screens the handle does not follow the pointer.
  await page.viewport(1000, 600)
  const rendered = vi.spyOn(BlockErrorBoundary.prototype, 'render')
  const blocks = Array.from({ length: 200 }, (_, index) => kinds[index % kinds.length])
  const { editor, type, surface } = await openEditor([...blocks, 'last'].join('\n\n'))
  parseWholeNote(editor)
  expect(editor.children.length).toBeGreaterThan(200)
  // The tools load after the text is painted.
  for (const tool of ['.block-handles', '.table-resizer', '.toolbar-format button']) {
    await expect.poll(() => document.querySelector(tool)).not.toBeNull()
  }
  await type('a')

  rendered.mockClear()
  await type('b')
  const texts = rendered.mock.contexts.map((boundary) =>
    boundary instanceof BlockErrorBoundary ? NodeApi.string(boundary.props.element) : '',
  )
  expect(new Set(texts)).toEqual(new Set(['lastab']))

  rendered.mockClear()
  const elements = [...surface.element().querySelectorAll('[data-block-id]')].slice(-12)
  for (const element of elements) await userEvent.hover(element, { force: true })
  await expect.poll(() => document.querySelector('.block-handle:not([hidden])')).not.toBeNull()
  expect(rendered).not.toHaveBeenCalled()
})
