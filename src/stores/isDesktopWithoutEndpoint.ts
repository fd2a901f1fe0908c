import { isDesktopShell } from '../platform/desktopShell.ts'
import { deviceStorage } from '../platform/deviceStorage.ts'

/** True in a desktop application that has not been told its service yet: every call fails there, as it must. */
export const isDesktopWithoutEndpoint = () => isDesktopShell() && !deviceStorage.get('quenzoEndpoint')
