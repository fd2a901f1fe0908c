import type { ComponentType } from 'react'
import type { RootStore } from './RootStore.ts'

/** What the registry reads from a store. */
export interface Store {
  /** Names the store in the registry's `instance`. */
  sid: string
  /** A disabled store is never registered. */
  disabled?: boolean
  /** Shown once beside the screens, as soon as the store is registered. */
  provider?: ComponentType<{ rootStore: RootStore }>
  /** Further stores that come with this one. */
  stores?: Store[]
  onAdded?(registry: { rootStore: RootStore }): void
  /** Called last, when the store can already be found. */
  init?(): void
}

/** Without arguments of its own, a store is made with an empty object. */
export type StoreClass<Kind extends Store, Args extends object> = new (args: Partial<Args>) => Kind
