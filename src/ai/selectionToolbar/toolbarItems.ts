import type { SelectionToolbarSettings } from '../../contracts/settings/desktopSettings.ts'

/** The items of the selection toolbar, in the default order. */
export const textSelectionToolbarItems = [
  { key: 'translation', label: 'translate', icon: 'material-symbols:translate' },
  { key: 'copy', label: 'copy', icon: 'tabler:copy' },
  { key: 'qna', label: 'ask-quenzo', icon: 'tabler:message-circle' },
] as const

export type ToolbarItem = (typeof textSelectionToolbarItems)[number]

export const toolbarItem = (key: string): ToolbarItem | undefined =>
  textSelectionToolbarItems.find((item) => item.key === key)

const defaultOrder = textSelectionToolbarItems.map(({ key }) => key)

/** Returns the enabled items in the user's order. */
export const shownToolbarItems = ({
  order = defaultOrder,
  features = {},
}: Partial<SelectionToolbarSettings>): ToolbarItem[] =>
  order
    .map(toolbarItem)
    .filter((item): item is ToolbarItem => item !== undefined && features[item.key] !== false)
