import { fetchTagRows, type LegacyTag } from '../legacyApi/legacyTags.ts'
import { buildHashTagTreeFromDb, generateTagPaths, type TagTreeNode } from './tagTree.ts'

export interface TagList {
  falttenTags: LegacyTag[]
  listTags: TagTreeNode[]
  /** All paths, in tree order. */
  pathTags: string[]
}

export async function fetchTagList(): Promise<TagList> {
  const falttenTags = await fetchTagRows()
  const listTags = buildHashTagTreeFromDb(falttenTags)
  return { falttenTags, listTags, pathTags: listTags.flatMap((root) => generateTagPaths(root)) }
}
