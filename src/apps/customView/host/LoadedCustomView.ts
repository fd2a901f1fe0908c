import type { CustomViewSpec } from '../../../contracts/apps/manifest/customView.ts'
import type { Capability } from '../../../contracts/apps/vocabulary.ts'
import type { DevEntityStore } from '../data/applyDevEntityOperation.ts'

/** A view under development, with its data, which is kept until the workspace closes. */
export interface LoadedCustomView extends Omit<CustomViewSpec, 'id' | 'entry'> {
  html: string
  capabilities: readonly Capability[]
  networkDomains: readonly string[]
  storage: Map<string, unknown>
  /** The URLs of pictures, by id. */
  assets: Map<string, string>
  entities: DevEntityStore
  /** Reports the view's activity to the workspace. */
  onActivity: (activity: { kind: 'storage' | 'asset' | 'error'; detail: string }) => void
}
