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
