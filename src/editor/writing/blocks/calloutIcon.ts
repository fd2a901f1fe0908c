import { deviceStorage } from '../../../platform/deviceStorage.ts'

const key = 'callout:icon'

/** The emoji of the next callout: the one that was chosen last. */
export const calloutIcon = (): string => deviceStorage.get(key) ?? '💡'

export const keepCalloutIcon = (icon: string) => deviceStorage.set(key, icon)
