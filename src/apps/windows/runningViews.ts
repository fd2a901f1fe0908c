import type { AppContribution } from '../../contracts/apps/appContribution.ts'
import { createRegistry } from '../../platform/createRegistry.ts'
import type { LoadedCustomView } from '../customView/host/LoadedCustomView.ts'

/** An App's view. One under development replaces that of the installed App. */
export interface RunningView {
  item: AppContribution
  loaded?: LoadedCustomView
  title?: string
}

const registry = createRegistry<RunningView>(({ item }) => item.appId)

export const registerRunningView = registry.register
export const useRunningViews = registry.useItems
