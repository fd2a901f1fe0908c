import type { TagRow } from '../../../contracts/tags/tag.ts'

export const renameTagPaths = (tags: readonly TagRow[], oldPath: string, newPath: string): TagRow[] =>
  tags.map((tag) => {
    if (tag.path === oldPath)
      return { ...tag, path: newPath, name: newPath.slice(newPath.lastIndexOf('/') + 1) }
    const isBelow = tag.path.startsWith(`${oldPath}/`)
    return isBelow ? { ...tag, path: newPath + tag.path.slice(oldPath.length) } : tag
  })
