import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { ConversationRow } from './ConversationRow.tsx'

test('a name that is half typed is saved when people leave the field, and not when they leave the window', () => {
  const onEdited = vi.fn()
  const conversation = {
    id: 'a',
    title: 'Tides',
    groupId: null,
    isPinned: false,
    isShare: false,
    sortOrder: 0,
    createdAt: new Date(),
    updatedAt: new Date(),
    agentRuntime: null,
    agentDeviceId: null,
  }
  const [onOpen, onSelectMany, onMove, onEdit] = [vi.fn(), vi.fn(), vi.fn(), vi.fn()]
  const [onPin, onShared, onDelete] = [vi.fn(), vi.fn(), vi.fn()]
  const commands = { onOpen, onSelectMany, onMove, onEdit, onEdited, onPin, onShared, onDelete }
  const state = { groups: [], isActive: false, isSelected: undefined, isEditing: true }
  render(<ConversationRow {...{ conversation, ...state, ...commands }} />)
  const field = screen.getByRole('textbox')
  fireEvent.change(field, { target: { value: 'Tides and' } })
  // Of a window without the focus, the field is still the active element.
  fireEvent.blur(field)
  expect(onEdited).not.toHaveBeenCalled()
  field.blur()
  expect(onEdited).toHaveBeenCalledWith('Tides and')
})
