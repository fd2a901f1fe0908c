import { reaction } from 'mobx'
import { type ReactNode, useSyncExternalStore } from 'react'
import { rootStore } from './RootStore.ts'

/** Renders the `provider` of every registered store beside the screens. */
export function AppProvider({ children }: { children?: ReactNode }) {
  useSyncExternalStore(subscribeToProviders, () => rootStore.providers.length)
  return (
    <>
      {rootStore.providers.map(
        ({ sid, provider: Provider }) => Provider && <Provider key={sid} rootStore={rootStore} />,
      )}
      {children}
    </>
  )
}

// A component may register a store while it renders, when React allows no state update elsewhere: notify in a microtask.
const subscribeToProviders = (onChange: () => void) =>
  reaction(() => rootStore.providers.length, onChange, { scheduler: queueMicrotask })
