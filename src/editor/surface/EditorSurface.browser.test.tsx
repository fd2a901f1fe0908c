import { expect, onTestFinished, test } from 'vitest'
import { openEditor } from '../testEditor.tsx'
import { renderNow } from './renderNow.tsx'

test('a selection can be extended and replaced after a dialog has returned the focus', async () => {
  const { type, markdown, surface } = await openEditor('one\n\ntwo')
  await type('{Shift>}{ArrowLeft}{/Shift}')
  const field = document.body.appendChild(document.createElement('input'))
  onTestFinished(() => field.remove())
  field.focus()
  surface.first().element().focus()
  await type('{Shift>}{ArrowLeft}{/Shift}x')
  expect(markdown()).toBe('one\n\ntx')
})

test('what is typed stands in its order, although the text got the focus while the editor placed its caret', async () => {
  const { editor, markdown, surface } = await openEditor('bread')
  const field = document.body.appendChild(document.createElement('input'))
  onTestFinished(() => field.remove())
  editor.tf.select(editor.api.start([]))
  renderNow(editor)
  field.focus()
  surface.first().element().focus()
  // All at once, as after a pause of a busy device.
  for (const data of '123') {
    const targetRanges = [new StaticRange(getSelection()?.getRangeAt(0) ?? document.createRange())]
    const event = { inputType: 'insertText', data, targetRanges, bubbles: true, cancelable: true }
    surface.first().element().dispatchEvent(new InputEvent('beforeinput', event))
    renderNow(editor)
  }
  expect(markdown()).toBe('123bread')
})

test.each(['---', '| a |\n| --- |\n| b |'])(
  'typing after a triple click replaces the whole paragraph above %j',
  async (next) => {
    const { type, markdown, surface } = await openEditor(`some **bold** words\n\n${next}`)
    await surface.getByText('bold').tripleClick()
    await type('new')
    expect(markdown()).toBe(`new\n\n${next}`)
  },
)

test('typing after a fourth quick click replaces the words of one table cell', async () => {
  const { type, markdown, surface } = await openEditor('| one | two |\n| --- | --- |\n| three | four |')
  const [one, two] = ['one', 'two'].map((words) => surface.getByText(words, { exact: true }))
  await one?.tripleClick()
  // Safari's engine also selects the start of the next cell.
  const [start, end] = [one, two].map((cell) => cell?.element().childNodes[0] as Text)
  if (start && end) getSelection()?.setBaseAndExtent(start, 0, end, 0)
  one?.element().dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 4 }))
  await type('new')
  expect(markdown()).toContain('| new | two |')
})

test('a triple click and Backspace remove a line above another one', async () => {
  const { type, markdown, surface } = await openEditor('some **bold** words\n\nend')
  await surface.getByText('bold').tripleClick()
  await type('{Backspace}')
  expect(markdown()).toBe('end')
})

test('a selection dragged from a line into a table shows that all of the table is selected', async () => {
  const { editor, surface } = await openEditor('line\n\n| a | b |\n| --- | --- |\n| c | d |')
  const textOf = (words: string) => surface.getByText(words, { exact: true }).element().childNodes[0] as Text
  // The browser selects anew as the pointer moves on, which changes nothing for the editor.
  for (const passed of ['a', 'b']) {
    getSelection()?.setBaseAndExtent(textOf('line'), 2, textOf(passed), 1)
    await expect.poll(() => editor.api.isEnd(editor.selection?.focus, [1])).toBe(true)
  }
  document.dispatchEvent(new MouseEvent('mouseup'))
  expect(getSelection()?.toString()).toContain('d')
})

test('words that are selected by dragging stay selected when a change from before is rendered', async () => {
  const { editor, surface } = await openEditor('some words')
  const text = surface.getByText('some words').element().childNodes[0] as Text
  editor.tf.select({ anchor: { path: [0, 0], offset: 0 }, focus: { path: [0, 0], offset: 4 } })
  // The framework announces its changes in a microtask.
  await Promise.resolve()
  text.parentElement?.dispatchEvent(new MouseEvent('mousemove', { bubbles: true, buttons: 1 }))
  getSelection()?.setBaseAndExtent(text, 0, text, 10)
  await new Promise((resolve) => setTimeout(resolve, 200))
  expect(getSelection()?.toString()).toBe('some words')
})

test.each(['x', '{Enter}'])('after scrolling away, %s shows the caret below the toolbar', async (key) => {
  const note = Array.from({ length: 120 }, (_, line) => `line ${line}`).join('\n\n')
  const { type, surface, container } = await openEditor(note, {}, (editor) => (
    <div data-editor-scroll-region style={{ height: 400, overflowY: 'auto', scrollPaddingTop: 72 }}>
      {editor}
    </div>
  ))
  await surface.getByText('line 20', { exact: true }).click()
  const region = container.querySelector('[data-editor-scroll-region]')
  region?.scrollTo({ top: region.scrollHeight, behavior: 'instant' })
  await type(key)
  const top = () => getSelection()?.getRangeAt(0).getBoundingClientRect().top ?? 0
  await expect.poll(() => top() - (region?.getBoundingClientRect().top ?? 0)).toBeCloseTo(72, -1)
})
