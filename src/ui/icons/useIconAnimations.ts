import { useSyncExternalStore } from 'react'
import { deviceStorage } from '../../platform/deviceStorage.ts'

const key = 'quenzo:icon-animations'
const changed = 'quenzo:icon-animations-change'

/** The choice that the device refused to store: it holds in this page. */
let unstored: boolean | undefined

function setEnabled(enabled: boolean) {
  unstored = deviceStorage.set(key, enabled ? 'on' : 'off') ? undefined : enabled
  window.dispatchEvent(new Event(changed))
}

function subscribe(listener: () => void) {
  window.addEventListener(changed, listener)
  // Other windows of this device.
  window.addEventListener('storage', listener)
  return () => {
    window.removeEventListener(changed, listener)
    window.removeEventListener('storage', listener)
  }
}

const isEnabled = () => unstored ?? deviceStorage.get(key) !== 'off'

/** Whether icons move on this device, and the switch for it. */
export function useIconAnimations(): [enabled: boolean, setEnabled: (enabled: boolean) => void] {
  return [useSyncExternalStore(subscribe, isEnabled, () => true), setEnabled]
}
