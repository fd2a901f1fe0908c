import { type AnnotationsMap, configure, observable } from 'mobx'
import { useState } from 'react'
import type { Store, StoreClass } from './store.ts'

declare global {
  var store: RootStore | undefined
}

// Stores and screens set fields wherever they are, without wrapping each write.
configure({ enforceActions: 'never' })

interface GetOptions<Args> {
  /** Tells several stores of one class apart. */
  sid?: string
  args?: Partial<Args>
}

const isStore = (value: unknown): value is Store =>
  typeof value === 'object' && value !== null && 'sid' in value && typeof value.sid === 'string'

/** A store that lives as long as the component in whose render it is made. */
function useLocalStore<Kind extends object>(
  factory: () => Kind,
  { sid }: { sid?: string } = {},
  annotations?: AnnotationsMap<Kind, never>,
): Kind {
  const [local] = useState(() => observable(factory(), annotations, { autoBind: true }))
  if (sid) rootStore.instance[`Local.${sid}`] = local
  return local
}

/** Holds one instance per store class and `sid`, and makes it reachable from any code. */
export class RootStore {
  /** By class, then by `sid`. */
  readonly instanceMap = new Map<unknown, Map<string, Store>>()
  /** By `sid` alone, for a look from the console. */
  readonly instance: Record<string, object> = {}
  /** The stores that have something to show beside the screens. */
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

  /** How all code reaches a shared store. */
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
    const ofClass = this.instanceMap.get(store.constructor) ?? new Map<string, Store>()
    this.instanceMap.set(store.constructor, ofClass)
    if (ofClass.has(key)) return
    if (store.provider) this.providers.push(store)
    store.onAdded?.({ rootStore: this })
    this.addStores(store.stores ?? [])
    ofClass.set(key, store)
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
export const useStore = () => RootStore.init()
