import { useEffect, useEffectEvent } from 'react'
import { isMigrationArchiveMessage } from './isMigrationArchiveMessage.ts'

const parameter = 'quenzoMigration'

/** Origins that may send an archive, comma-separated in the build's settings. None by default. */
const allowedOrigins = (): string[] =>
  String(import.meta.env.VITE_MIGRATION_ORIGINS ?? '')
    .split(',')
    .filter(Boolean)

/** Removes the request from the URL: after a reload, no archive would come. */
function forgetRequest() {
  const address = new URL(window.location.href)
  address.searchParams.delete(parameter)
  window.history.replaceState(window.history.state, '', address)
}

/** Receives an archive from the window that opened this one. */
export function useMigrationArchive(onArchive: (file: File) => void) {
  // Not a dependency: a second subscription would find no request in the URL.
  const receive = useEffectEvent(onArchive)
  useEffect(() => {
    const requestId = new URLSearchParams(window.location.search).get(parameter)
    const { opener } = window
    const origins = allowedOrigins()
    if (!requestId || !opener || origins.length === 0) return

    function onMessage({ source, origin, data }: MessageEvent) {
      if (source !== opener || !origins.includes(origin) || !isMigrationArchiveMessage(data, requestId ?? ''))
        return
      forgetRequest()
      receive(new File([data.archive], data.fileName, { type: 'application/zip' }))
    }
    window.addEventListener('message', onMessage)
    for (const origin of origins)
      opener.postMessage({ type: 'QUENZO_CLOUD_MIGRATION_READY', requestId }, origin)
    return () => window.removeEventListener('message', onMessage)
  }, [])
}
