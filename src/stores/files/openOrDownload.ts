import { desktopShell } from '../../platform/desktopShell.ts'
import { getApiOrigin } from '../../transport/apiOrigin.ts'
import { storedToken } from '../storedToken.ts'

/** Downloads a file of the service, which would otherwise be shown in the place of the application. */
export function downloadByLink(address: string) {
  const url = new URL(address, getApiOrigin())
  url.searchParams.set('download', 'true')
  const { token } = storedToken()
  // Other places have no business with it.
  if (token && url.origin === new URL(getApiOrigin()).origin) url.searchParams.set('token', token)
  const link = document.createElement('a')
  link.href = url.href
  link.click()
}

/** The system opens files of the desktop application with the programs meant for them. */
export function openOrDownload(address: string) {
  const desktop = desktopShell()
  if (desktop?.openExternal) desktop.openExternal(address)
  else downloadByLink(address)
}
