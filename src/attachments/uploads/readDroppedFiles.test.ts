import { expect, test } from 'vitest'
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

test('a folder from a Mac comes without the files that the system keeps in it', async () => {
  const trip = folder('Trip', [
    file('.DS_Store'),
    file('a.png'),
    file('._a.png'),
    folder('Empty', [file('.DS_Store')]),
  ])
  const items = [{ webkitGetAsEntry: () => trip }]
  const dropped = await readDroppedFiles({ items, files: [] } as unknown as DataTransfer)
  expect(dropped.map((one) => [one.folder, one.file?.name])).toEqual([
    ['Trip', 'a.png'],
    ['Trip/Empty', undefined],
  ])
})
