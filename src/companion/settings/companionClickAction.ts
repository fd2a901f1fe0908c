import { useSyncExternalStore } from 'react'
import { deviceStorage } from '../../platform/deviceStorage.ts'

/** What a click on the companion in the desktop application opens. */
type CompanionClickAction = 'main' | 'chat'

const key = 'quenzo:desktop-companion-click-action'
const changed = 'desktop-companion-click-action'

const read = (): CompanionClickAction => (deviceStorage.get(key) === 'chat' ? 'chat' : 'main')

/** Follows changes in all windows of this device. */
export const useCompanionClickAction = () => useSyncExternalStore(subscribe, read)

export function setCompanionClickAction(action: CompanionClickAction) {
  deviceStorage.set(key, action)
  window.dispatchEvent(new Event(changed))
}

function subscribe(onChange: () => void) {
  // The key is null if the whole storage was cleared.
  const onStorage = (event: StorageEvent) => {
    if (event.key === key || event.key === null) onChange()
  }
  window.addEventListener(changed, onChange)
  window.addEventListener('storage', onStorage)
  return () => {
    window.removeEventListener(changed, onChange)
    window.removeEventListener('storage', onStorage)
  }
}
