import { callPlugin, phonePlatform } from '../../platform/phoneShell.ts'
import { getApiOrigin } from '../apiOrigin.ts'

declare global {
  interface Window {
    /** Set by the page's inline script on Android, before this code has loaded. */
    __quenzoNativeSessionPresence?: Promise<boolean | undefined>
  }
}

let probe: Promise<boolean | undefined> | undefined

/** Whether the phone application holds a session for the service; undefined if it cannot tell. */
export function probeNativeSession(): Promise<boolean | undefined> {
  probe ??= window.__quenzoNativeSessionPresence ?? hasNativeSession()
  return probe
}

async function hasNativeSession(): Promise<boolean | undefined> {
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
