import { deviceStorage } from '../../platform/deviceStorage.ts'

/** Where the titles of Apps are cached, for their windows and for their entries. */
export const windowTitlePrefix = 'quenzo:app-title:v1:'
export const entryTitlesKey = 'quenzo:app-contribution-titles:v1'

/** Deletes the names of the user's Apps from the device, on sign-out. A module of its own: the first screen loads it. */
export function forgetAppTitles() {
  for (const key of deviceStorage.keys()) {
    if (key === entryTitlesKey || key.startsWith(windowTitlePrefix)) deviceStorage.remove(key)
  }
}
