import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { afterEach, expect, test } from 'vitest'
import { toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import { DialogStore } from '../../stores/DialogStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { CloseDialogContext } from '../../stores/useCloseDialog.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { NoteEditTimeDialog, sameDayNextMonth, toFieldTime } from './NoteEditTimeDialog.tsx'
import { ShowEditTimeModel } from './ShowEditTimeModel.tsx'

const createdAt = new Date('2026-03-01T10:20:30.456Z')
const note = { id: '1', createdAt, updatedAt: createdAt, metadata: { coverUrl: '/a.png' } }
/** Another device has written in it since, and chosen another cover. */
const latest = { ...note, version: 2, updatedAt: new Date('2026-03-05'), metadata: { coverUrl: '/b.png' } }

async function open(deadlineMode: boolean, answer: () => unknown) {
  ShowEditTimeModel(deadlineMode, toLegacyNote(note))
  render(
    <CloseDialogContext value={DialogStore.close}>
      <NoteEditTimeDialog deadlineMode={deadlineMode} note={toLegacyNote(note)} />
    </CloseDialogContext>,
  )
  const calls = fakeProcedures({ 'note.get': () => latest, 'note.update': answer })
  return {
    updates: () => calls.flatMap(([procedure, input]) => (procedure === 'note.update' ? [input] : [])),
    write: (label: string, value: string) =>
      fireEvent.change(screen.getByLabelText(label), { target: { value } }),
    press: (name: string) => fireEvent.click(screen.getByRole('button', { name })),
  }
}

afterEach(cleanup)

const isOpen = () => RootStore.Get(DialogStore).isOpen

test('an unchanged time keeps its milliseconds', async () => {
  const { updates, write, press } = await open(false, () => note)
  write('updated-at', '')
  expect(screen.getByRole('button', { name: 'save' })).toHaveProperty('disabled', true)
  write('updated-at', '2026-04-02T08:00:00')
  press('save')
  await waitFor(() => expect(isOpen()).toBe(false))
  const updatedAt = new Date('2026-04-02T08:00:00').toISOString()
  expect(updates()).toMatchObject([{ id: '1', createdAt: createdAt.toISOString(), updatedAt }])
})

test('a deadline can be removed, and the dialog stays open when saving fails', async () => {
  let isBusy = true
  const { updates, press } = await open(true, () => {
    if (isBusy) throw new Error('Too busy')
    return note
  })
  press('1-day')
  press('save')
  await waitFor(() => expect(updates()).toHaveLength(1))
  await waitFor(() =>
    expect(screen.getByRole('button', { name: 'save' }).getAttribute('aria-busy')).toBe('false'),
  )
  expect(isOpen()).toBe(true)

  isBusy = false
  press('cancel')
  press('save')
  await waitFor(() => expect(isOpen()).toBe(false))
  expect(updates()[1]).toMatchObject({ metadata: { coverUrl: '/b.png', expireAt: null } })
})

test('a year of five digits is saved, and the note stays as new as it is by now', async () => {
  const { updates, write, press } = await open(false, () => note)
  write('created-at', '12026-01-02T03:04:05')
  press('save')
  await waitFor(() => expect(isOpen()).toBe(false))
  const time = new Date(12_026, 0, 2, 3, 4, 5).toISOString()
  expect(updates()).toMatchObject([{ createdAt: time, updatedAt: latest.updatedAt.toISOString() }])
})

test('a month after 31 January is in March', () => {
  expect(toFieldTime(sameDayNextMonth(new Date('2026-01-31T18:45:00')))).toBe('2026-03-03T18:45:00')
})
