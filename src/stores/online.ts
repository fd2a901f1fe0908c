import { BooleanState } from './BooleanState.ts'

/** Whether the device has a connection. It counts as online until the browser says otherwise. */
export const online = new BooleanState(true)

window.addEventListener('online', () => online.setValue(true))
window.addEventListener('offline', () => online.setValue(false))
