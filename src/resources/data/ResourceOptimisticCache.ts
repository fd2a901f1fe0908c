import type { InfiniteData, QueryClient, QueryKey } from '@tanstack/react-query'
import type { AttachmentListPage, ResourceFolder } from '../../contracts/files/resource.ts'
import { createUnloadSwitch } from '../../platform/askBeforeUnload.ts'
import { reloadFileLists } from '../../transport/fileLists.ts'
import type { OptimisticChange } from '../../transport/OptimisticChanges.ts'
import { optimisticChanges } from '../../transport/optimistic.ts'
import { isOptimisticId } from './optimisticIds.ts'
import type { Patch } from './resourcePatches.ts'

/** A pending change, as `finish` needs it. */
export interface PendingPatch extends OptimisticChange {
  patch: Patch
}

/** Optimistic changes of files and folders, and the service's ids of new records. */
export class ResourceOptimisticCache {
  readonly client: QueryClient
  readonly treeKey: QueryKey
  readonly listKey: QueryKey
  /** The service's ids by optimistic id. Late calls may still name the optimistic one. */
  readonly #ids = new Map<string, string>()
  readonly #queries: { queryKey: QueryKey }[]
  /**
   * A change began before the folders had loaded, whose first load may be older than it, or was refused, often because
   * another window has renamed or deleted its folder.
   */
  #needsFolders = false

  constructor(client: QueryClient, treeKey: QueryKey, listKey: QueryKey) {
    this.client = client
    this.treeKey = treeKey
    this.listKey = listKey
    this.#queries = [{ queryKey: treeKey }, { queryKey: listKey }]
    client.getMutationCache().subscribe(() => askAboutChanges(hasUnfinishedChanges(client)))
  }

  async begin(patch: Patch): Promise<PendingPatch> {
    this.#needsFolders ||= this.client.getQueryData(this.treeKey) === undefined
    const change = { queries: this.#queries, patch, apply: () => this.#write(patch) }
    await optimisticChanges(this.client).begin(change)
    return change
  }

  /** Ends a change. `rebase` writes what the service has confirmed; without it, the change is rolled back. */
  finish(change: PendingPatch, rebase?: Patch) {
    this.#needsFolders ||= rebase === undefined
    const changes = optimisticChanges(this.client)
    changes.finish(change, rebase && (rebase === change.patch ? change.apply : () => this.#write(rebase)))
    if (!changes.isPending(this.#queries)) this.#reload()
  }

  /** The id to send to the service. */
  resolve(id: string): string {
    const known = this.viewId(id)
    if (isOptimisticId(known)) throw new Error('The resource could not be saved. Please try again.')
    return known
  }

  alias(optimisticId: string, id: string) {
    this.#ids.set(optimisticId, id)
  }

  /** The id under which a record is currently cached. */
  viewId(id: string): string {
    return this.#ids.get(id) ?? id
  }

  #write(patch: Patch) {
    const { client, treeKey, listKey } = this
    const folders = client.getQueryData<ResourceFolder[]>(treeKey)
    const lists = client
      .getQueriesData<InfiniteData<AttachmentListPage>>({ queryKey: listKey })
      .flatMap(([key, data]) => (data ? { key, data } : []))
    const next = patch({ folders: folders ?? [], lists })
    // Folders that have not loaded stay undefined: an empty list would mean that there are none.
    if (folders && next.folders !== folders) client.setQueryData(treeKey, next.folders)
    for (const list of next.lists) if (!lists.includes(list)) client.setQueryData(list.key, list.data)
  }

  /** Refetches what may be older than the last changes. */
  #reload() {
    const { client } = this
    const firstLoads = this.#queries.flatMap((query) =>
      client.getQueryCache().findAll({ ...query, predicate: ({ state }) => state.data === undefined }),
    )
    reloadFileLists(client)
    void client.invalidateQueries({
      queryKey: this.treeKey,
      refetchType: this.#needsFolders ? 'active' : 'none',
    })
    this.#needsFolders = false
    for (const { promise, queryKey } of firstLoads) {
      promise?.then(
        () => client.invalidateQueries({ queryKey, exact: true }),
        () => {},
      )
    }
  }
}

const askAboutChanges = createUnloadSwitch()

/** Queued changes already look saved, and uploads continue on other pages. */
const hasUnfinishedChanges = (client: QueryClient) =>
  [[['attachment']], [['resourceFolder']]].some((mutationKey) => client.isMutating({ mutationKey }) > 0)

const caches = new WeakMap<QueryClient, ResourceOptimisticCache>()

/** One instance per cache, because all changes share its ids. */
export function resourceCacheFor(client: QueryClient, treeKey: QueryKey, listKey: QueryKey) {
  const cache = caches.get(client) ?? new ResourceOptimisticCache(client, treeKey, listKey)
  caches.set(client, cache)
  return cache
}
