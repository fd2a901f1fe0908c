import type { ResourceFolder } from '../../contracts/files/resource.ts'
import { parentFolderPath } from '../../contracts/files/resource.ts'
import { compareNames } from '../../texts/compareNames.ts'

export interface FolderCrumb {
  /** The root is the empty path. */
  path: string
  name: string
  /** Null for the root, and for a path that no folder has. */
  folderId: string | null
}

/** The folders directly inside a path, by name. */
export const childFolders = (folders: readonly ResourceFolder[], path: string): ResourceFolder[] =>
  folders
    .filter((folder) => parentFolderPath(folder.path) === path)
    .sort((a, b) => compareNames(a.name, b.name))

export const folderIdForPath = (folders: readonly ResourceFolder[], path: string): string | null =>
  folders.find((folder) => folder.path === path)?.id ?? null

/** The folders from the root to a path. */
export function folderCrumbs(folders: readonly ResourceFolder[], path: string): FolderCrumb[] {
  const segments = path.split('/').filter(Boolean)
  const crumbs = segments.map((segment, index) => {
    const ownPath = segments.slice(0, index + 1).join('/')
    const folder = folders.find((other) => other.path === ownPath)
    return { path: ownPath, name: folder?.name ?? segment, folderId: folder?.id ?? null }
  })
  return [{ path: '', name: '', folderId: null }, ...crumbs]
}

export const isSameOrInside = (path: string, other: string) => other === path || other.startsWith(`${path}/`)

/** A folder can't move into itself or to its current parent. */
export const canMoveFolder = (path: string, newParentPath: string) =>
  !isSameOrInside(path, newParentPath) && newParentPath !== parentFolderPath(path)

/** The name for a new folder, with a number if one of the siblings has it. */
export function newFolderName(newName: string, siblings: readonly Pick<ResourceFolder, 'name'>[]): string {
  const names = new Set(siblings.map(({ name }) => name))
  let name = newName
  for (let number = 2; names.has(name); number += 1) name = `${newName} ${number}`
  return name
}
