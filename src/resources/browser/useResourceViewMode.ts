import { useState } from 'react'
import { deviceStorage } from '../../platform/deviceStorage.ts'

export type ResourceViewMode = 'grid' | 'list'

const key = 'quenzo-resource-view-mode'

const readMode = (): ResourceViewMode => (deviceStorage.get(key) === 'list' ? 'list' : 'grid')

/** Files as a grid or a list, as last chosen on this device. */
export function useResourceViewMode() {
  const [mode, setMode] = useState(readMode)
  const choose = (next: ResourceViewMode) => {
    setMode(next)
    deviceStorage.set(key, next)
  }
  return [mode, choose] as const
}
