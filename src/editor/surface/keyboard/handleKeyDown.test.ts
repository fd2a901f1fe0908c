import type { KeyboardEvent } from 'react'
import { expect, test, vi } from 'vitest'
import { openNote } from '../../testNote.ts'
import { handleKeyDown } from './handleKeyDown.ts'

vi.mock('../../../platform/appleSystem.ts', () => ({ isAppleSystem: true, isIOS: () => false }))

test('on a Mac, Command+A selects the note, and Control+A is the key for the start of the line', () => {
  const editor = openNote('one\n\ntwo‸')
  const press = (modifiers: KeyboardEventInit) => {
    const nativeEvent = new window.KeyboardEvent('keydown', { key: 'a', code: 'KeyA', ...modifiers })
    const { key, ctrlKey, metaKey } = nativeEvent
    const event = { nativeEvent, target: document.body, currentTarget: document.body, key, ctrlKey, metaKey }
    handleKeyDown({ ...event, preventDefault() {}, stopPropagation() {} } as unknown as KeyboardEvent, editor)
    return editor.api.isExpanded()
  }
  expect(press({ ctrlKey: true })).toBe(false)
  expect(press({ metaKey: true })).toBe(true)
})
