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

/** Built from the roots down: a tag whose parent is missing stands nowhere. */
export function buildHashTagTreeFromDb(tags: readonly LegacyTag[]): TagTreeNode[] {
  const byParent = Map.groupBy(tags, ({ parent }) => parent || 0)
  const branch = (parent: number, prefix: string): TagTreeNode[] =>
    (byParent.get(parent) ?? [])
      .toSorted((a, b) => a.sortOrder - b.sortOrder)
      .map((tag) => {
        const { id, tagId, name, icon } = tag
        const path = joinPath(prefix, name)
        return { ...tag, children: branch(id, path), metadata: { icon, path, tagId } }
      })
  return branch(0, '')
}

export interface NamedNode {
  name: string
  children?: NamedNode[]
}

/** The tree of tags as they stand in texts, in order of first appearance. */
export function buildHashTagTreeFromHashString(tags: readonly string[]): NamedNode[] {
  const root: NamedNode = { name: '', children: [] }
  for (const tag of tags) {
    let node = root
    for (const name of tag.replaceAll('#', '').split('/')) {
      node.children ??= []
      let child = node.children.find((known) => known.name === name)
      if (!child) {
        child = { name }
        node.children.push(child)
      }
      node = child
    }
  }
  return root.children ?? []
}

/** Every path of a subtree, parents first. */
export function generateTagPaths({ name, children = [] }: NamedNode, prefix = ''): string[] {
  const path = joinPath(prefix, name)
  return [path, ...children.flatMap((child) => generateTagPaths(child, path))]
}
