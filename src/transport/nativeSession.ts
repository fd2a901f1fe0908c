import { callPlugin, phonePlatform } from '../platform/phoneShell.ts'
import { getApiOrigin } from './apiOrigin.ts'

declare global {
  interface Window {
    /** Asked by the page itself on Android, before this code has loaded. */
    __quenzoNativeSessionPresence?: Promise<boolean | undefined>
  }
}

async function askPhone(): Promise<boolean | undefined> {
  if (!phonePlatform()) return undefined
  try {
    const answer = await callPlugin<{ hasSession?: boolean }>('QuenzoAuth', 'hasSession', {
      apiURL: getApiOrigin(),
    })
    return answer.hasSession
  } catch {
    return undefined
  }
}

let probe: Promise<boolean | undefined> | undefined

/** Whether the phone holds a session for the service; nothing where it cannot tell. */
export function probeNativeSession(): Promise<boolean | undefined> {
  probe ??= window.__quenzoNativeSessionPresence ?? askPhone()
  return probe
}
