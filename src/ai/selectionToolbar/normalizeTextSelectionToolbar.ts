import {
  DEFAULT_SELECTION_TOOLBAR,
  type SelectionToolbarSettings,
} from '../../contracts/settings/desktopSettings.ts'
import { textSelectionToolbarItems } from './toolbarItems.ts'

type DisabledApp = SelectionToolbarSettings['disabledApps'][number]

/** Returns all items once, starting with the known ones in `order`. */
export function normalizeToolbarOrder(order: readonly string[] = []): string[] {
  const known = textSelectionToolbarItems.map(({ key }): string => key)
  return [...new Set([...order.filter((key) => known.includes(key)), ...known])]
}

/** Items of older versions. */
const formerItems = ['search', 'readAloud']

/** Fills missing settings with defaults, because the desktop application expects all of them. */
export function normalizeTextSelectionToolbar(
  settings: Partial<SelectionToolbarSettings> = {},
): SelectionToolbarSettings {
  const features = Object.entries(settings.features ?? {}).filter(([key]) => !formerItems.includes(key))
  return {
    ...DEFAULT_SELECTION_TOOLBAR,
    ...settings,
    features: { ...DEFAULT_SELECTION_TOOLBAR.features, ...Object.fromEntries(features) },
    order: normalizeToolbarOrder(settings.order),
    disabledApps: (settings.disabledApps ?? []).map(normalizeApp),
  }
}

const normalizeApp = ({ bundleId, name, icon }: DisabledApp): DisabledApp => ({
  bundleId: String(bundleId),
  name: String(name),
  ...(typeof icon === 'string' && icon.startsWith('data:image/png;base64,') && { icon }),
})

/** Adds applications to the list. Existing entries without an icon get the new one. */
export function mergeDisabledApps(
  listed: readonly DisabledApp[],
  picked: readonly DisabledApp[],
): DisabledApp[] {
  const merged = new Map(listed.map((app) => [app.bundleId, app]))
  for (const app of picked) {
    const known = merged.get(app.bundleId)
    if (!known) merged.set(app.bundleId, app)
    else if (!known.icon && app.icon) merged.set(app.bundleId, { ...known, icon: app.icon })
  }
  return [...merged.values()]
}
