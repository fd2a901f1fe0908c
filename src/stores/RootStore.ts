import { type AnnotationsMap, configure, observable } from 'mobx'
import { type ComponentType, useState } from 'react'

declare global {
  var store: RootStore | undefined
}

// Stores and screens assign observable fields directly, outside of actions.
configure({ enforceActions: 'never' })

/** What the registry reads from a store. */
export interface Store {
  /** The store's key in the registry's `instance`. */
  sid: string
  /** A disabled store is never registered. */
  disabled?: boolean
  /** Mounted once beside the screens, as soon as the store is registered. */
  provider?: ComponentType<{ rootStore: RootStore }>
  /** Registered together with this store. */
  stores?: Store[]
  onAdded?(registry: { rootStore: RootStore }): void
  /** Called last, when `Get` already returns the store. */
  init?(): void
}

/** `Get` passes an empty object unless it is given arguments. */
type StoreClass<Kind extends Store, Args extends object> = new (args: Partial<Args>) => Kind

interface GetOptions<Args> {
  /** Distinguishes several instances of one class. */
  sid?: string
  args?: Partial<Args>
}

/** Registry with one instance per store class and `sid`, accessible from anywhere. */
export class RootStore {
  /** By class, then by `sid`. */
  readonly instanceMap = new Map<unknown, Map<string, Store>>()
  /** By `sid` alone, for debugging in the console. */
  readonly instance: Record<string, object> = {}
  /** The stores that have a `provider`. */
  readonly providers = observable.array<Store>([], { deep: false })

  /** The options of the first call become members of the registry; the stores among them are registered. */
  static init(options: Record<string, unknown> = {}): RootStore {
    if (!globalThis.store) {
      const registry = Object.assign(new RootStore(), options)
      globalThis.store = registry
      registry.addStores(Object.values(options).filter(isStore))
    }
    return globalThis.store
  }

  /** Returns the shared instance of a store, which the first call creates. */
  static Get<Kind extends Store & { disabled?: false }, Args extends object>(
    Class: StoreClass<Kind, Args>,
    options?: GetOptions<Args>,
  ): Kind
  static Get<Kind extends Store, Args extends object>(
    Class: StoreClass<Kind, Args>,
    options?: GetOptions<Args>,
  ): Kind | undefined
  static Get<Kind extends Store, Args extends object>(
    Class: StoreClass<Kind, Args>,
    options?: GetOptions<Args>,
  ): Kind | undefined {
    return RootStore.init().get(Class, options)
  }

  static Local = useLocalStore

  add(store: Store, { sid }: { sid?: string } = {}) {
    if (store.disabled) return
    const key = sid ?? 'singleton'
    const instances = this.instanceMap.get(store.constructor) ?? new Map<string, Store>()
    this.instanceMap.set(store.constructor, instances)
    if (instances.has(key)) return
    if (store.provider) this.providers.push(store)
    store.onAdded?.({ rootStore: this })
    this.addStores(store.stores ?? [])
    instances.set(key, store)
    this.instance[sid ?? store.sid] = store
    store.init?.()
  }

  addStores(stores: Store[]): this {
    for (const store of stores) this.add(store)
    return this
  }

  get<Kind extends Store, Args extends object>(
    Class: StoreClass<Kind, Args>,
    { sid, args = {} }: GetOptions<Args> = {},
  ): Kind | undefined {
    const key = sid ?? 'singleton'
    if (!this.instanceMap.get(Class)?.has(key)) this.add(new Class(args), { sid })
    const found = this.instanceMap.get(Class)?.get(key)
    return found instanceof Class ? found : undefined
  }

  has(Class: StoreClass<Store, object>): boolean {
    return this.instanceMap.has(Class)
  }
}

export const rootStore = RootStore.init()

function isStore(value: unknown): value is Store {
  return typeof value === 'object' && value !== null && 'sid' in value && typeof value.sid === 'string'
}

/** An observable store that lives as long as the component that creates it. */
function useLocalStore<Kind extends object>(
  factory: () => Kind,
  { sid }: { sid?: string } = {},
  annotations?: AnnotationsMap<Kind, never>,
): Kind {
  const [local] = useState(() => observable(factory(), annotations, { autoBind: true }))
  if (sid) rootStore.instance[`Local.${sid}`] = local
  return local
}
