import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { EditorOverlay } from './EditorOverlay.tsx'
import { focusLastEditor } from './focusLastEditor.ts'
import { MarkdownEditor } from './MarkdownEditor.tsx'
import { openEditor } from './testEditor.tsx'

test('reports the note when its writer pauses, and at the latest when the editor goes away', async () => {
  const onChange = vi.fn()
  const editor = await openEditor('a', { onChange })
  await editor.type('bc')
  await expect.poll(() => onChange.mock.lastCall).toEqual(['abc'])
  await editor.type('d')
  await editor.unmount()
  expect(onChange.mock.lastCall).toEqual(['abcd'])
})

test('another text leaves the document as it is, another document takes its place', async () => {
  const onChange = vi.fn()
  const editorOf = (documentId: string, content: string) => (
    <MarkdownEditor variant="note" documentId={documentId} content={content} onChange={onChange} />
  )
  const screen = await render(editorOf('one', 'first'))
  await screen.rerender(editorOf('one', 'changed'))
  await expect.element(page.getByRole('textbox')).toHaveTextContent('first')
  await userEvent.type(page.getByRole('textbox'), '!')
  await screen.rerender(editorOf('two', 'second'))
  await expect.element(page.getByRole('textbox')).toHaveTextContent('second')
  expect(onChange.mock.calls).toEqual([[expect.stringContaining('!')]])
})

test('a note that is only read shows its text and takes no keys', async () => {
  const editor = await openEditor('- [ ] open\n\ntext', { readOnly: true })
  await expect.element(page.getByRole('checkbox')).toBeDisabled()
  await page.getByText('text').click()
  await editor.type('x')
  expect(editor.markdown()).toBe('- [ ] open\n\ntext')
})

test('ticks a task', async () => {
  const editor = await openEditor('- [ ] open\n- [x] done')
  await page.getByRole('checkbox').first().click()
  expect(editor.markdown()).toBe('- [x] open\n- [x] done')
})

test('focusing the last editor puts the caret behind its text', async () => {
  await render(<MarkdownEditor variant="quenz" documentId="1" content="one" />)
  const { type, markdown } = await openEditor('two', { autoFocus: false })
  expect(focusLastEditor()).toBe(false)
  await expect.element(page.getByRole('textbox').last()).toHaveFocus()
  await type('!')
  expect(markdown()).toBe('two!')
})

test('an overlay lifts the editor without building it anew', async () => {
  const onDismiss = vi.fn()
  const overlay = (active: boolean) => (
    <EditorOverlay active={active} presentation="dialog" onDismiss={onDismiss}>
      <MarkdownEditor variant="note" documentId="1" content="text" />
    </EditorOverlay>
  )
  const screen = await render(overlay(false))
  const surface = page.getByRole('textbox').element()
  await screen.rerender(overlay(true))
  expect(page.getByRole('textbox').element()).toBe(surface)
  await page.getByRole('button', { name: 'Close editor' }).click({ position: { x: 3, y: 3 } })
  expect(onDismiss).toHaveBeenCalledOnce()
})

test('names its text, and tells keyboards and password managers what it is', async () => {
  const { surface } = await openEditor()
  await expect.element(surface).toHaveAccessibleName('Note')
  await expect.element(surface).toHaveAttribute('autocapitalize', 'sentences')
  await expect.element(surface).toHaveAttribute('autocorrect', 'on')
  await expect.element(surface).toHaveAttribute('data-1p-ignore', 'true')
})
