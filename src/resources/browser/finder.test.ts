import { expect, test, vi } from 'vitest'
import { file } from '../data/testResources.tsx'
import { describeFileType } from './FinderInfoSheet.tsx'
import { buildItemMenuRows } from './FinderItemMenu.tsx'
import { formatDecimalSize } from './formatDecimalSize.ts'
import { clickItem } from './useFinderSelection.ts'
import { nextIndex } from './useRovingFocus.ts'

const files = [...'abcdef'].map((id) => ({ id }))
const keys = { ctrlKey: false, metaKey: false, shiftKey: false }

test.each([
  { clicks: 'c', selected: 'c' },
  { clicks: 'c ctrl+e', selected: 'ce' },
  { clicks: 'c ctrl+c', selected: '' },
  { clicks: 'shift+c', selected: 'c' },
  { clicks: 'b shift+d', selected: 'bcd' },
  { clicks: 'd shift+f shift+b', selected: 'bcd' },
  { clicks: 'b ctrl+f shift+d', selected: 'def' },
  { clicks: 'a ctrl+d ctrl+shift+f', selected: 'adef' },
  { clicks: 'c ctrl+c shift+e', selected: 'cde' },
])('clicking $clicks selects "$selected"', ({ clicks, selected }) => {
  const state = clicks.split(' ').reduce<Parameters<typeof clickItem>[0]>(
    (before, click) =>
      clickItem(before, files, click.at(-1) ?? '', {
        ...keys,
        ctrlKey: click.includes('ctrl'),
        shiftKey: click.includes('shift'),
      }),
    { ids: new Set() },
  )
  expect([...state.ids].sort().join('')).toBe(selected)
})

test('a range begins at the same file after others were uploaded', () => {
  const before = clickItem({ ids: new Set() }, files, 'b', keys)
  const now = [{ id: 'new' }, ...files]
  expect([...clickItem(before, now, 'c', { ...keys, shiftKey: true }).ids]).toEqual(['b', 'c'])
})

test.each([
  { key: 'ArrowRight', from: 2, to: 3 },
  { key: 'ArrowLeft', from: 0, to: 0 },
  { key: 'ArrowDown', from: 1, to: 4 },
  { key: 'ArrowDown', from: 5, to: 7 },
  { key: 'ArrowDown', from: 6, to: 6 },
  { key: 'ArrowUp', from: 4, to: 1 },
  { key: 'ArrowUp', from: 1, to: 1 },
  { key: 'a', from: 1, to: undefined },
])('$key leads from $from to $to in three columns of eight files', ({ key, from, to }) => {
  expect(nextIndex(key, from, 8, 3)).toBe(to)
})

test.each([
  [0, '0 B'],
  [999, '999 B'],
  [1536, '1.54 kB'],
  [999_994, '999.99 kB'],
  [999_999, '1 MB'],
  [3_500_000_000, '3.5 GB'],
  ['2048', '2.05 kB'],
])('%s bytes are %s', (bytes, text) => {
  expect(formatDecimalSize(bytes)).toBe(text)
})

test.each([
  { name: 'a.png', mime: 'image/png', type: 'image/png · PNG' },
  { name: 'README', mime: 'text/plain', type: 'text/plain' },
  { name: 'a.xyz', mime: '', type: 'XYZ' },
  { name: 'README', mime: '', type: 'other' },
])('$name of the kind "$mime" is described as "$type"', ({ type, ...file }) => {
  expect(describeFileType(file)).toBe(type)
})

test.each([
  { items: '', trashed: false, rows: 'new-folder upload select-all' },
  { items: '', trashed: true, rows: 'select-all' },
  { items: 'a', trashed: true, rows: 'restore | delete-permanently' },
  { items: 'ab', trashed: true, rows: 'restore (2) | delete-permanently (2)' },
  { items: 'a', trashed: false, rows: 'preview get-info | rename duplicate | download | delete' },
  { items: 'ab', trashed: false, rows: 'get-info | duplicate (2) | delete (2)' },
])('the menu of "$items", in the trash: $trashed', ({ items, trashed, rows }) => {
  const onFile = vi.fn()
  const inFolder = { onPreview: onFile, onGetInfo: onFile, onRename: onFile, onDownload: onFile }
  const commands = trashed
    ? { trashed, onRestore: onFile, onPurge: onFile }
    : { ...inFolder, onDuplicate: onFile, onDelete: onFile, onUpload: onFile, onNewFolder: onFile }
  const built = buildItemMenuRows(
    { items: [...items].map((id) => file(id)) },
    { ...commands, onSelectAll: onFile },
    (key) => key,
  )
  expect(built.map((row) => (row.kind === 'sep' ? '|' : row.label)).join(' ')).toBe(rows)
})

test('with several files selected, "Get info" describes the one that was clicked', () => {
  const onGetInfo = vi.fn()
  const [first, clicked] = [file('a'), file('b')]
  const rows = buildItemMenuRows({ items: [first, clicked], clicked }, { onGetInfo }, (key) => key)
  for (const row of rows) if (row.kind === 'item' && row.key === 'info') row.run()
  expect(onGetInfo).toHaveBeenCalledExactlyOnceWith(clicked)
})
