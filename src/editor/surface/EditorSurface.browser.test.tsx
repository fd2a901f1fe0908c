import { expect, onTestFinished, test } from 'vitest'
import { openEditor } from '../testEditor.tsx'

test('typing goes on at the caret after a dialog has returned the focus', async () => {
  const { type, markdown, surface } = await openEditor('one\n\ntwo')
  await type('{ArrowLeft}')
  const field = document.body.appendChild(document.createElement('input'))
  onTestFinished(() => field.remove())
  field.focus()
  surface.first().element().focus()
  await type('x')
  expect(markdown()).toBe('one\n\ntwxo')
})
