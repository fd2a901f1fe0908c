import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { MarkdownEditor } from './MarkdownEditor.tsx'
import { focusLastEditor, focusOverlayEditor } from './surface/caret/focusLastEditor.ts'
import { EditorOverlay } from './surface/overlay/EditorOverlay.tsx'
import { openEditor } from './testEditor.tsx'

test('calls onChange when typing pauses, and at the latest on unmount', async () => {
  const onChange = vi.fn()
  const editor = await openEditor('a', { onChange })
  await editor.type('bc')
  await expect.poll(() => onChange.mock.lastCall?.[0]).toBe('abc')
  await editor.type('d')
  await editor.unmount()
  expect(onChange.mock.lastCall?.[0]).toBe('abcd')
})

test('a closed editor leaves no listener behind that would keep it in memory', async () => {
  // React adds its own with the first page, and keeps it.
  await (await openEditor()).unmount()
  const added = vi.spyOn(document, 'addEventListener')
  const removed = vi.spyOn(document, 'removeEventListener')
  const editor = await openEditor('a')
  await editor.type('b')
  await editor.unmount()
  const gone = new Set(removed.mock.calls.map(([, listener]) => listener))
  const left = added.mock.calls.filter(([type, listener, options]) => {
    const isAborted = typeof options === 'object' && options.signal?.aborted
    return type === 'selectionchange' && !isAborted && !gone.has(listener)
  })
  expect(left).toEqual([])
})

test('ignores new content, and replaces the document for a new id', async () => {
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
  expect(onChange.mock.calls.map(([markdown]) => markdown)).toEqual([expect.stringContaining('!')])
})

test('a read-only note shows its text and ignores keys', async () => {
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

test('focusing the last editor puts the caret at its end', async () => {
  await render(<MarkdownEditor variant="quenz" documentId="1" content="one" />)
  const { type, markdown } = await openEditor('two', { autoFocus: false })
  expect(focusLastEditor()).toBe(false)
  await expect.element(page.getByRole('textbox').last()).toHaveFocus()
  await type('!')
  expect(markdown()).toBe('two!')
})

const rain = ' It rains.'.repeat(100)

test.each([
  ['title opens behind the whole title', '# Plum cake\n\nWarm', '# Plum cake!\n\nWarm'],
  ['long paragraph opens behind that word', `Plums${rain}`, `Plums!${rain}`],
])('a note that was found by a word in its %s', async (_, content, changed) => {
  const { type, markdown } = await openEditor(content, { beginning: { words: 'plum', time: Date.now() } })
  await type('!')
  expect(markdown()).toBe(changed)
})

test('people who type in a dialog before its editor is focused once more go on there', async () => {
  const { type, markdown } = await openEditor('two')
  document.body.dataset.overlayOnlyContentBody = ''
  await type('{Home}one')
  focusOverlayEditor()
  await type(' ')
  delete document.body.dataset.overlayOnlyContentBody
  expect(markdown()).toBe('one two')
})

test('opening an overlay does not remount the editor', async () => {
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

test('has an accessible name, and hints for keyboards and password managers', async () => {
  const { surface } = await openEditor()
  await expect.element(surface).toHaveAccessibleName('Note')
  await expect.element(surface).toHaveAttribute('autocapitalize', 'sentences')
  await expect.element(surface).toHaveAttribute('autocorrect', 'on')
  await expect.element(surface).toHaveAttribute('data-1p-ignore', 'true')
})
