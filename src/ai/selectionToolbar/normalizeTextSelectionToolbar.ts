import {
  DEFAULT_SELECTION_TOOLBAR,
  type SelectionToolbarSettings,
} from '../../contracts/settings/desktopSettings.ts'
import { textSelectionToolbarItems } from './toolbarItems.ts'

type DisabledApp = SelectionToolbarSettings['disabledApps'][number]

/** All items, each once: the known ones of `order` first. */
export function normalizeToolbarOrder(order: readonly string[] = []): string[] {
  const known = textSelectionToolbarItems.map(({ key }): string => key)
  return [...new Set([...order.filter((key) => known.includes(key)), ...known])]
}

/** Items that older versions had. */
const formerItems = ['search', 'readAloud']

/** Completes stored or edited settings. The desktop application expects every member. */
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

/** Adds applications. One that is listed without an icon gets the new one. */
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
