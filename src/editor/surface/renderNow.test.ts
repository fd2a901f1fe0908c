import { expect, test, vi } from 'vitest'
import { openNote } from '../testNote.ts'
import { returnFocus } from './renderNow.tsx'

test('after a wait, the text takes nobody away from the field that they write in since', () => {
  const editor = openNote('one‸')
  const focus = vi.spyOn(editor.tf, 'focus').mockImplementation(() => {})
  const field = document.body.appendChild(document.createElement('input'))
  field.focus()
  returnFocus(editor)
  expect(focus).not.toHaveBeenCalled()
  field.remove()
  // As the dialog around a panel, which a press beside the panel's buttons focuses.
  const dialog = document.body.appendChild(document.createElement('div'))
  dialog.tabIndex = -1
  dialog.focus()
  returnFocus(editor)
  dialog.remove()
  expect(focus).toHaveBeenCalledOnce()
})
