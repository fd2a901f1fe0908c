import { expect, test, vi } from 'vitest'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { readDroppedFiles } from './readDroppedFiles.ts'

const file = (name: string) => ({
  name,
  isFile: true,
  file: (resolve: (file: File) => void) => resolve(new File([], name)),
})

const folder = (name: string, entries: object[]) => ({
  name,
  isDirectory: true,
  createReader: () => ({
    readEntries: (resolve: (entries: object[]) => void) => resolve(entries.splice(0)),
  }),
})

const drop = (...entries: object[]) => {
  const items = entries.map((entry) => ({ webkitGetAsEntry: () => entry }))
  return readDroppedFiles({ items, files: [] } as unknown as DataTransfer)
}

test('a folder from a Mac comes without the files that the system keeps in it', async () => {
  const trip = folder('Trip', [
    file('.DS_Store'),
    file('a.png'),
    file('._a.png'),
    folder('Empty', [file('.DS_Store')]),
  ])
  const dropped = await drop(trip)
  expect(dropped.map((one) => [one.folder, one.file?.name])).toEqual([
    ['Trip', 'a.png'],
    ['Trip/Empty', undefined],
  ])
})

test('folders with longer names than the service takes come with shorter ones that differ', async () => {
  const title = 'A paper about ferries 🚢'.repeat(7)
  const dropped = await drop(
    ...['part 1', 'part 2'].map((part) => folder(`${title} ${part}`, [file('a.pdf')])),
  )
  const names = dropped.map((one) => one.folder)
  expect(names).toEqual([expect.stringMatching(/^A paper.*…(.*) part 1$/), expect.stringMatching(/part 2$/)])
  expect(names.every((name) => name.length <= 120 && name.isWellFormed())).toBe(true)
})

test('what can not be read is named, and the other files come', async () => {
  const show = vi.spyOn(RootStore.Get(ToastPlugin), 'error').mockReturnValue()
  const fail = (_: unknown, reject: (error: Error) => void) => reject(new Error())
  const broken = { ...file('link.png'), file: fail }
  const locked = { ...folder('Locked', []), createReader: () => ({ readEntries: fail }) }
  const dropped = await drop(folder('Trip', [broken, locked, file('a.png')]))
  expect(dropped.map((one) => one.file?.name)).toEqual(['a.png'])
  expect(show).toHaveBeenCalledWith(expect.stringContaining('link.png, Locked'))
})
