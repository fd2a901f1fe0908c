import type { CustomViewSpec } from '../../../contracts/apps/manifest/customView.ts'
import type { Capability } from '../../../contracts/apps/vocabulary.ts'
import type { DevEntityStore } from '../data/applyDevEntityOperation.ts'

/** A view under development: its page, and the data that it keeps until its workspace closes. */
export interface LoadedCustomView extends Omit<CustomViewSpec, 'id' | 'entry'> {
  html: string
  capabilities: readonly Capability[]
  networkDomains: readonly string[]
  storage: Map<string, unknown>
  /** Addresses by the pictures' ids. */
  assets: Map<string, string>
  entities: DevEntityStore
  /** Tells the workspace what the view does. */
  onActivity: (activity: { kind: 'storage' | 'asset'; detail: string }) => void
}
