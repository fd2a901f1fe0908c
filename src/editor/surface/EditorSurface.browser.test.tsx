import { expect, onTestFinished, test } from 'vitest'
import { openEditor } from '../testEditor.tsx'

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

test.each(['---', '| a |\n| --- |\n| b |'])(
  'typing after a triple click replaces the whole paragraph above %j',
  async (next) => {
    const { type, markdown, surface } = await openEditor(`some **bold** words\n\n${next}`)
    await surface.getByText('bold').tripleClick()
    await type('new')
    expect(markdown()).toBe(`new\n\n${next}`)
  },
)

test('a triple click and Backspace remove a line above another one', async () => {
  const { type, markdown, surface } = await openEditor('some **bold** words\n\nend')
  await surface.getByText('bold').tripleClick()
  await type('{Backspace}')
  expect(markdown()).toBe('end')
})
