import { useEffect } from 'react'
import type { TokenData } from '../../contracts/accounts/tokenData.ts'
import { agentBridge } from '../../platform/desktopShell.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { event } from '../../transport/event.ts'

/** Connects this computer to the user's other devices, or this device to their computers. Renders nothing. */
export function AgentRelayProvider() {
  useEffect(() => {
    const removal = new AbortController()
    const { signal } = removal
    let end: (() => void) | undefined

    /** Only loads the relay's code if the user has a computer for agents. */
    async function start() {
      const hasComputer =
        agentBridge() !== undefined ||
        (await apiClient.desktopDevice.list.query()).some((device) => device.remoteAccessEnabled)
      if (!hasComputer || signal.aborted || end) return
      const { startRelay } = await import('./startRelay.ts')
      if (!signal.aborted && !end) end = startRelay()
    }

    const tryStart = () => void start().catch(() => {})
    // Ignore sign-outs: they unmount this component, and requests would be refused.
    const onToken = (data: TokenData | null) => data && tryStart()
    // Remote access may have been enabled on the computer meanwhile.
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
