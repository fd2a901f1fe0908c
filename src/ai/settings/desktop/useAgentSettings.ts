import { useEffect, useState } from 'react'
import { ensureDesktopDeviceId } from '../../../agents/runs/ensureDesktopDeviceId.ts'
import { readRemoteAccess, switchRemoteAccess } from '../../../agents/runs/remoteAccess.ts'
import type {
  AgentBridge,
  AgentPermissionMode,
  AgentRuntimeStatus,
  LocalAgentConfig,
} from '../../../contracts/agents/desktopBridge.ts'
import { errorMessage } from '../../../stores/state/CallState.ts'
import { withToast } from './withToast.ts'

const noCodex: AgentRuntimeStatus = { available: false, compatible: false }

/** The agent settings stored by the desktop application, and whether remote access is enabled. */
export function useAgentSettings(bridge: AgentBridge) {
  const [status, setStatus] = useState<AgentRuntimeStatus>()
  const [config, setConfig] = useState<LocalAgentConfig>({ permissionMode: 'risk_based' })
  const [device, setDevice] = useState({ id: '', isReachable: false })
  const [loadError, setLoadError] = useState('')

  useEffect(() => {
    let isClosed = false
    async function load() {
      const [codex, local] = await Promise.all([bridge.getAgentStatus(), bridge.getAgentConfig()])
      if (isClosed) return
      setStatus(codex)
      setConfig(local)
      const own = await readRemoteAccess()
      if (!isClosed) setDevice(own)
    }
    load().catch((error) => {
      if (isClosed) return
      setStatus((known) => known ?? noCodex)
      setLoadError(errorMessage(error))
    })
    // Check again when the user returns, as they may have installed Codex.
    const check = async () => {
      const codex = await bridge.getAgentStatus().catch(() => noCodex)
      if (!isClosed) setStatus(codex)
    }
    window.addEventListener('focus', check)
    return () => {
      isClosed = true
      window.removeEventListener('focus', check)
    }
  }, [bridge])

  return {
    status,
    config,
    isReachable: device.isReachable,
    loadError,
    setMode: (mode: AgentPermissionMode) =>
      withToast(async () => setConfig(await bridge.setAgentPermissionMode(mode))),
    chooseFolder: () =>
      withToast(async () => {
        const workspaceRoot = await bridge.selectAgentWorkspace()
        if (workspaceRoot) setConfig((before) => ({ ...before, workspaceRoot }))
      }),
    toggleRemoteAccess: () =>
      withToast(async () => {
        const deviceId = device.id || (await ensureDesktopDeviceId())
        const isReachable = await switchRemoteAccess(deviceId, !device.isReachable)
        setDevice({ id: deviceId, isReachable })
        window.dispatchEvent(new Event('quenzo:agent-remote-access-changed'))
      }),
  }
}
