import { createRegistry } from '../../platform/createRegistry.ts'

/** An App under development. It takes the place of the installed App with the same key. */
export interface HostSidebarItem {
  key: string
  appId: string
  /** In the user's language. */
  title: string
  icon: string
  active: boolean
  ready: boolean
  open: () => void
}

const registry = createRegistry<HostSidebarItem>(({ key }) => key)

export const registerHostSidebarItem = registry.register
export const useHostSidebarItems = registry.useItems
