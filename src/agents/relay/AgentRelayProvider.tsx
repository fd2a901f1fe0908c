import { useEffect } from 'react'
import type { TokenData } from '../../contracts/accounts/tokenData.ts'
import { agentBridge } from '../../platform/desktopShell.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { event } from '../../transport/event.ts'

/** Connects this computer with the user's other devices, or this device with their computers. Shows nothing. */
export function AgentRelayProvider() {
  useEffect(() => {
    const removal = new AbortController()
    const { signal } = removal
    let end: (() => void) | undefined

    /** Only people who have such a computer load the rest. */
    async function start() {
      const hasComputer =
        agentBridge() !== undefined ||
        (await apiClient.desktopDevice.list.query()).some((device) => device.remoteAccessEnabled)
      if (!hasComputer || signal.aborted || end) return
      const { startRelay } = await import('./startRelay.ts')
      if (!signal.aborted && !end) end = startRelay()
    }

    const tryStart = () => void start().catch(() => {})
    // Signing out unmounts this, and a request without a session would be refused.
    const onToken = (data: TokenData | null) => data && tryStart()
    // People allow it on their computer, and then take up their phone again.
    const onReturn = () => document.visibilityState === 'visible' && !end && tryStart()
    tryStart()
    event.on('user:token', onToken)
    document.addEventListener('visibilitychange', onReturn, { signal })
    return () => {
      removal.abort()
      event.off('user:token', onToken)
      end?.()
    }
  }, [])
  return null
}
