import { tabStorage } from '../../platform/deviceStorage.ts'
import { holdWindowLock, windowIdKey } from '../../platform/holdWindowLock.ts'

// Runs before the code has loaded: a new window would take this one for closed, and take over its unsent words.
const reopened = tabStorage.get(windowIdKey)
if (reopened) holdWindowLock(reopened)
