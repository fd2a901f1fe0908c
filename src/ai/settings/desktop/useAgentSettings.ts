import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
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

const remoteAccess = { queryKey: ['remote-access'], queryFn: readRemoteAccess }

/** The agent settings stored by the desktop application, and whether remote access is enabled. */
export function useAgentSettings(bridge: AgentBridge) {
  const [status, setStatus] = useState<AgentRuntimeStatus>()
  const [config, setConfig] = useState<LocalAgentConfig>({ permissionMode: 'risk_based' })
  const [loadError, setLoadError] = useState('')
  const client = useQueryClient()
  const { data: device, error: accessError } = useQuery({
    ...remoteAccess,
    // Without a connection at first, people would take it for off.
    refetchOnWindowFocus: ({ state }) => !state.data,
  })

  useEffect(() => {
    let isClosed = false
    async function load() {
      const [codex, local] = await Promise.all([bridge.getAgentStatus(), bridge.getAgentConfig()])
      if (isClosed) return
      setStatus(codex)
      setConfig(local)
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
    /** Undefined until it was read. */
    isReachable: device?.isReachable,
    loadError: loadError || (accessError && errorMessage(accessError)),
    setMode: (mode: AgentPermissionMode) =>
      withToast(async () => setConfig(await bridge.setAgentPermissionMode(mode))),
    chooseFolder: () =>
      withToast(async () => {
        const workspaceRoot = await bridge.selectAgentWorkspace()
        if (workspaceRoot) setConfig((before) => ({ ...before, workspaceRoot }))
      }),
    toggleRemoteAccess: () =>
      withToast(async () => {
        if (!device) return
        const isReachable = await switchRemoteAccess(device.id, !device.isReachable)
        client.setQueryData(remoteAccess.queryKey, { ...device, isReachable })
        window.dispatchEvent(new Event('quenzo:agent-remote-access-changed'))
      }),
  }
}
