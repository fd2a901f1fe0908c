import { expect, test, vi } from 'vitest'
import { event } from '../transport/event.ts'
import { EditorStore } from './EditorStore.ts'
import { addOpenEditor } from './openEditors.ts'

test('the end of an answer takes nobody away from the field that they write in since', () => {
  const focus = vi.fn()
  addOpenEditor(Object.assign(new EditorStore('edit'), { editorAdapter: { focus } }))
  const field = document.body.appendChild(document.createElement('input'))
  field.focus()
  event.emit('editor:focus')
  expect(focus).not.toHaveBeenCalled()
  field.remove()
  // As the dialog around the panel, which a press beside its buttons focuses.
  const dialog = document.body.appendChild(document.createElement('div'))
  dialog.tabIndex = -1
  dialog.focus()
  event.emit('editor:focus')
  dialog.remove()
  expect(focus).toHaveBeenCalledOnce()
})
