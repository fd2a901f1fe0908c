// Before React.
import './drawnBlocks.ts'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { parseWholeNote } from '../longNotes/UnparsedText.ts'
import { openEditor } from '../testEditor.tsx'
import { takeDrawnBlocks } from './drawnBlocks.ts'

const everyKind = `# Heading

A **bold** [link](https://example.com), a #tag, $x^2$ and a <date value="2024-01-02" />.

- item
  1. number
- [ ] task

> quote

\`\`\`js
code()
\`\`\`

| a | b |
| --- | --- |
| c | d |

<callout icon="💡">

callout

</callout>

<column_group>

<column width="50%">

left

</column>

<column width="50%">

right

</column>

</column_group>

<toggle>toggle</toggle>

---

$$
x
$$`

test('a letter draws its own block alone, and a pointer that crosses the others draws none', async () => {
  await page.viewport(1000, 700)
  const { editor, type } = await openEditor(`<toc />\n\n${`${everyKind}\n\n`.repeat(116)}the end`)
  parseWholeNote(editor)
  expect(editor.children.length).toBeGreaterThan(1500)
  await expect.element(page.getByRole('toolbar')).toBeVisible()
  await type('x')
  await new Promise((resolve) => setTimeout(resolve, 1000))
  takeDrawnBlocks()

  await type('y')
  const last = editor.children.at(-1)?.id
  expect(takeDrawnBlocks()).toEqual([last])

  const blocks = [...document.querySelectorAll<HTMLElement>('[data-block-id]')].slice(-60)
  for (const block of blocks) {
    for (const event of ['pointerover', 'pointermove', 'mouseover', 'mousemove']) {
      const Type = event.startsWith('pointer') ? PointerEvent : MouseEvent
      block.dispatchEvent(new Type(event, { bubbles: true, clientX: 300, clientY: 300 }))
    }
  }
  await new Promise((resolve) => setTimeout(resolve, 300))
  expect(takeDrawnBlocks()).toEqual([])
})
