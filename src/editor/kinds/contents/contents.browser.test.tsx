import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { sleep } from '../../../platform/sleep.ts'
import { openEditor } from '../../testEditor.tsx'

test('who goes to a heading by the table of contents writes there', async () => {
  const { surface, type, markdown } = await openEditor('<toc />\n\n## One\n\n## Two\n\nend')
  await surface.getByRole('button', { name: 'One' }).click()
  await type(' more')
  expect(markdown()).toContain('## One more\n\n## Two\n\nend')
})

test('who scrolls away from a heading that was in its place already stays there', async () => {
  const note = `## One\n\n<toc />${'\n\ntext'.repeat(20)}`
  const { container, surface } = await openEditor(note, {}, (editor) => (
    <div style={{ height: 200, overflow: 'auto' }}>{editor}</div>
  ))
  const box = container.firstElementChild as HTMLElement
  await surface.getByRole('button', { name: 'One' }).click()
  await userEvent.wheel(box, { delta: { y: 100 } })
  await expect.poll(() => box.scrollTop).toBe(100)
  // It would jump once scrolling has ended, which browsers report a moment later.
  await sleep(200)
  expect(box.scrollTop).toBe(100)
})
