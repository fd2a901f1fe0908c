import type { Attachment } from '../../contracts/files/resource.ts'
import type { FinderSelection } from './useFinderSelection.ts'

const idsOf = (items: readonly Attachment[]) => items.map(({ id }) => id)

/**
 * Selects the loaded files at once, and the others when they have loaded. They may take long, and come late after a lost
 * connection: a selection that was changed meanwhile stays as it is.
 */
export async function selectAll(
  { replace, snapshot }: Pick<FinderSelection, 'replace' | 'snapshot'>,
  loaded: readonly Attachment[],
  loadAll: () => Promise<Attachment[]>,
) {
  replace(idsOf(loaded))
  const selected = snapshot()
  const all = await loadAll()
  if (snapshot() === selected) replace(idsOf(all))
}
