import { compareNames } from '../../texts/compareNames.ts'
import type { LegacyTag } from '../legacyApi/legacyTags.ts'

export interface TagTreeNode extends Omit<LegacyTag, 'metadata'> {
  children: TagTreeNode[]
  metadata: {
    icon: string
    /** The names from the root down to this tag, joined by "/". */
    path: string
    tagId: string | null
  }
}

const joinPath = (prefix: string, name: string) => (prefix ? `${prefix}/${name}` : name)

/** Builds the tree from the roots down, so that tags with a missing parent are left out. */
export function buildHashTagTreeFromDb(tags: readonly LegacyTag[]): TagTreeNode[] {
  const byParent = Map.groupBy(tags, ({ parent }) => parent || 0)
  const branch = (parent: number, prefix: string): TagTreeNode[] =>
    (byParent.get(parent) ?? [])
      .toSorted((a, b) => a.sortOrder - b.sortOrder || compareNames(a.name, b.name))
      .map((tag) => {
        const { id, tagId, name, icon } = tag
        const path = joinPath(prefix, name)
        return { ...tag, children: branch(id, path), metadata: { icon, path, tagId } }
      })
  return branch(0, '')
}

interface NamedNode {
  name: string
  children?: NamedNode[]
}

/** Builds a tree from hashtags, in order of first appearance. */
export function buildHashTagTreeFromHashString(tags: readonly string[]): NamedNode[] {
  const root: NamedNode = { name: '', children: [] }
  for (const tag of tags) {
    let node = root
    for (const name of tag.replaceAll('#', '').split('/')) {
      node.children ??= []
      let child = node.children.find((other) => other.name === name)
      if (!child) {
        child = { name }
        node.children.push(child)
      }
      node = child
    }
  }
  return root.children ?? []
}

/** Lists all paths of a subtree, parents first. */
export function generateTagPaths({ name, children = [] }: NamedNode, prefix = ''): string[] {
  const path = joinPath(prefix, name)
  return [path, ...children.flatMap((child) => generateTagPaths(child, path))]
}
