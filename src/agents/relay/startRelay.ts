import { reaction } from 'mobx'
import type { TokenData } from '../../contracts/accounts/tokenData.ts'
import { agentBridge } from '../../platform/desktopShell.ts'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { event } from '../../transport/event.ts'
import { endTurnsOfLastPage } from '../runs/turnsOfPage.ts'
import { ControllerSession } from './ControllerSession.ts'
import { DeviceSession } from './DeviceSession.ts'
import { getAgentRelayUrl } from './getAgentRelayUrl.ts'

/** Starts the relay session for this device. Returns a cleanup function. */
export function startRelay(): () => void {
  const bridge = agentBridge()
  if (bridge) void endTurnsOfLastPage(bridge)
  try {
    getAgentRelayUrl()
  } catch (error) {
    // A configuration error: retrying would not help.
    console.warn(error)
    return () => {}
  }
  const host = RootStore.Get(AiStore)
  const removal = new AbortController()
  const { signal } = removal
  const session = bridge ? new DeviceSession(host, bridge) : new ControllerSession(host)
  const restart = () => void session.start()
  restart()
  const onToken = (data: TokenData | null) => data && restart()
  event.on('user:token', onToken)
  window.addEventListener('quenzo:agent-remote-access-changed', restart, { signal })
  window.addEventListener('quenzo:agent-remote-device-changed', restart, { signal })
  if (session instanceof DeviceSession) {
    window.addEventListener('quenzo:agent-runtime-changed', () => session.announce(), { signal })
  } else {
    const resume = () => {
      if (document.visibilityState === 'visible') void session.resume()
    }
    window.addEventListener('online', resume, { signal })
    document.addEventListener('visibilitychange', resume, { signal })
    // The opened conversation may have an active run.
    signal.addEventListener(
      'abort',
      reaction(() => host.conversation?.id, resume),
    )
  }
  return () => {
    removal.abort()
    event.off('user:token', onToken)
    session.dispose()
  }
}
