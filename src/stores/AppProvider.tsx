import { reaction } from 'mobx'
import { type ReactNode, useSyncExternalStore } from 'react'
import { rootStore } from './RootStore.ts'

// A screen may ask for a store, and thereby register it, while it renders: React then allows no other update.
const onNewProvider = (show: () => void) =>
  reaction(() => rootStore.providers.length, show, { scheduler: queueMicrotask })

/** Shows what the registered stores have to show beside the screens. */
export function AppProvider({ children }: { children?: ReactNode }) {
  useSyncExternalStore(onNewProvider, () => rootStore.providers.length)
  return (
    <>
      {rootStore.providers.map(
        ({ sid, provider: Provider }) => Provider && <Provider key={sid} rootStore={rootStore} />,
      )}
      {children}
    </>
  )
}
