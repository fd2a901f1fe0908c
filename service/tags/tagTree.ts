import type { TagRow } from '../../src/contracts/tags/tag.ts'
import type { Database } from '../database/openDatabase.ts'

/** The last segment of a path. */
export const nameOf = (path: string) => path.slice(path.lastIndexOf('/') + 1)
const parentOf = (path: string) => path.slice(0, Math.max(0, path.lastIndexOf('/')))

const byName = new Intl.Collator('en', { numeric: true })

/** Parents come before children; siblings are sorted by manual position, then by name. */
function inDisplayOrder(tags: TagRow[]): TagRow[] {
  const siblings = Map.groupBy(
    tags.toSorted((a, b) => a.sortOrder - b.sortOrder || byName.compare(a.name, b.name)),
    ({ path }) => parentOf(path),
  )
  const below = (path: string): TagRow[] =>
    (siblings.get(path) ?? []).flatMap((tag) => [tag, ...below(tag.path)])
  return below('')
}

/** All tags in use outside the trash, with their parents. */
export async function readTagTree(database: Database, ownerId: string): Promise<TagRow[]> {
  const tags = await database
    .selectFrom('tag')
    .select(['id', 'path', 'icon', 'sortOrder'])
    .where('ownerId', '=', ownerId)
    .where(({ exists, selectFrom }) =>
      exists(
        selectFrom('noteTag')
          .innerJoin('note', 'note.id', 'noteTag.noteId')
          .select('noteId')
          .whereRef('noteTag.ownerId', '=', 'tag.ownerId')
          .whereRef('noteTag.path', '=', 'tag.path')
          .where('shelf', '!=', 'trash'),
      ),
    )
    .execute()
  return inDisplayOrder(tags.map((tag) => ({ ...tag, name: nameOf(tag.path) })))
}
