import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { listFilter } from './listFilter.ts'

/** Removes the filter from all lists. The older lists of the note store have a record of their own. */
export function resetListFilter() {
  listFilter.set(null)
  const store = RootStore.Get(QuenzoStore)
  Object.assign(store.noteListFilterConfig, {
    startDate: null,
    endDate: null,
    tagId: null,
    withoutTag: false,
    withFile: false,
    withLink: false,
    hasTodo: false,
    isShare: null,
    isArchived: false,
  })
  void store.noteList.resetAndCall({}).catch(() => {})
}
