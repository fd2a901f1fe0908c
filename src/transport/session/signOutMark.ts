import { deviceStorage } from '../../platform/deviceStorage.ts'

const storageKey = 'quenzoSignOutDue'

/** Set until the service has confirmed the sign-out. */
export const markSignOutPending = () => deviceStorage.set(storageKey, 'true')

export const isSignOutPending = () => deviceStorage.get(storageKey) !== null

export const forgetSignOut = () => deviceStorage.remove(storageKey)
