import type { QuenzoCustomUi } from '../../src/apps/customView/document/installViewBridge.ts'

declare const quenzoCustomUi: QuenzoCustomUi

/** What a view can ask of the page that shows it. */
export const {
  storage,
  entities,
  assets,
  secrets,
  ai,
  notifications,
  companion,
  apps,
  hostWidgets,
  openExternal,
  state,
  minimize,
  expand,
  close,
} = quenzoCustomUi
