import { BooleanState } from './BooleanState.ts'

/** Whether the device has a connection: true until the browser reports otherwise. */
export const online = new BooleanState(true)

window.addEventListener('online', () => online.setValue(true))
window.addEventListener('offline', () => online.setValue(false))
