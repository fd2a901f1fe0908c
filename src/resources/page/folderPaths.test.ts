import { expect, test } from 'vitest'
import { folder } from '../data/testResources.tsx'
import { canMoveFolder, childFolders, folderCrumbs, newFolderName } from './folderPaths.ts'

test('a folder lists only those directly inside it, by name', () => {
  const folders = ['a', 'a/Zoo', 'a/ähnlich', 'a/b', 'a/b/c', 'ab/x'].map(folder)
  expect(childFolders(folders, 'a').map(({ name }) => name)).toEqual(['ähnlich', 'b', 'Zoo'])
  expect(childFolders(folders, '').map(({ name }) => name)).toEqual(['a'])
})

test('the way to a folder also names those that are missing', () => {
  expect(folderCrumbs([folder('a')], 'a/b')).toEqual([
    { path: '', name: '', folderId: null },
    { path: 'a', name: 'a', folderId: 'a' },
    { path: 'a/b', name: 'b', folderId: null },
  ])
})

test.each([
  { path: 'a/b', to: '', can: true },
  { path: 'a/b', to: 'ab', can: true },
  { path: 'a/b', to: 'a/bc', can: true },
  { path: 'a/b', to: 'a', can: false },
  { path: 'a/b', to: 'a/b', can: false },
  { path: 'a/b', to: 'a/b/c', can: false },
  { path: 'a', to: '', can: false },
])('moving "$path" into "$to" is possible: $can', ({ path, to, can }) => {
  expect(canMoveFolder(path, to)).toBe(can)
})

test('new folders are numbered', () => {
  const first = newFolderName('New', [])
  const second = newFolderName('New', [{ name: first }])
  expect([first, second]).toEqual(['New', 'New 2'])
  expect(newFolderName('New', [{ name: first }, { name: second }])).toBe('New 3')
})
