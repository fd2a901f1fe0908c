import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { openEditor } from '../../testEditor.tsx'

test('who goes to a heading by the table of contents writes there', async () => {
  const { surface, type, markdown } = await openEditor('<toc />\n\n## One\n\n## Two\n\nend')
  await surface.getByRole('button', { name: 'One' }).click()
  await type(' more')
  expect(markdown()).toContain('## One more\n\n## Two\n\nend')
})

test('who scrolls away from a heading that was in its place already stays there', async () => {
  const { container, surface } = await openEditor('<toc />\n\n## One\n\nend', {}, (editor) => (
    <div style={{ overflow: 'auto' }}>{editor}</div>
  ))
  const box = container.firstElementChild as HTMLElement
  box.style.height = `${box.scrollHeight - 40}px`
  box.scrollTop = 40
  await surface.getByRole('button', { name: 'One' }).click()
  const scrolled = new Promise((resolve) => box.addEventListener('scrollend', resolve, { once: true }))
  await userEvent.wheel(box, { delta: { y: -100 } })
  await scrolled
  await new Promise(requestAnimationFrame)
  expect(box.scrollTop).toBe(0)
})
