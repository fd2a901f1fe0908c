import { desktopShell } from '../../platform/desktopShell.ts'
import { getApiOrigin } from '../../transport/apiOrigin.ts'
import { storedToken } from '../user/sessionToken.ts'

/** Downloads a file of the service. Without the parameter it would open in place of the application. */
export function downloadByLink(address: string) {
  const url = new URL(address, getApiOrigin())
  url.searchParams.set('download', 'true')
  const { token } = storedToken()
  // Other origins must not receive the token.
  if (token && url.origin === new URL(getApiOrigin()).origin) url.searchParams.set('token', token)
  const link = document.createElement('a')
  link.href = url.href
  link.click()
}

/** In the desktop application, opens the file with the system's default program. Elsewhere, downloads it. */
export function openOrDownload(address: string) {
  const desktop = desktopShell()
  if (desktop?.openExternal) desktop.openExternal(address)
  else downloadByLink(address)
}
