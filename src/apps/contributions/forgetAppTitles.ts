import { deviceStorage, safeParse } from '../../platform/deviceStorage.ts'

/** Where the titles of Apps are cached, for their windows and for their entries. */
export const windowTitlePrefix = 'quenzo:app-title:v1:'
export const entryTitlesKey = 'quenzo:app-contribution-titles:v1'

/** Has the Apps in the sidebar of each user, until the service answers. */
const sidebarPrefix = 'sidebar-apps:'

/** Which Apps may notify, with their names. */
export const appNotificationsKey = 'quenzo:app-notification-preferences:v1'

/** Deletes the names of the user's Apps from the device, on sign-out. A module of its own: the first screen loads it. */
export function forgetAppTitles() {
  for (const key of deviceStorage.keys()) {
    if ([entryTitlesKey, windowTitlePrefix, sidebarPrefix].some((start) => key.startsWith(start))) {
      deviceStorage.remove(key)
    } else if (key.startsWith(appNotificationsKey)) {
      // What people have switched off stays so when they return.
      deviceStorage.set(key, withoutLabels(deviceStorage.get(key)))
    }
  }
}

const withoutLabels = (stored: string | null) =>
  JSON.stringify(safeParse(stored ?? ''), (name, value) => (name === 'label' ? undefined : value))
