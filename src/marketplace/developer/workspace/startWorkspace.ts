import { sandboxBootstrapUrl } from '../../../apps/runtime/createAppRuntimeManager.ts'
import { SDK_METHODS } from '../../../apps/runtime/hostDataRoute.ts'
import { type RpcHandler, RpcServer } from '../../../apps/runtime/RpcServer.ts'
import type { SandboxSession } from '../../../apps/sandbox/SandboxSession.ts'
import { startSandboxSession } from '../../../apps/sandbox/startSandboxSession.ts'
import type { RuntimeInvocation } from '../../../contracts/apps/appContribution.ts'
import type { DevSnapshot } from '../../../contracts/apps/development/devMessages.ts'
import type { RemoteViewEvent } from '../../../contracts/apps/remoteView/remoteView.ts'
import type { Capability } from '../../../contracts/apps/vocabulary.ts'
import { DevConnection, type DevConnectionState } from '../connection/DevConnection.ts'
import type { DevRuntimeHandle } from '../connection/DevSnapshotManager.ts'
import type { DevPairing } from '../connection/pairing.ts'
import { createFixtureDataClient } from '../fixture/createFixtureDataClient.ts'
import { awaitDevActivation } from './awaitDevActivation.ts'
import { webTargetCapabilities } from './buildDevView.ts'
import { findViewFault } from './findViewFault.ts'
import { pickSnapshotLocale } from './snapshotResources.ts'

interface WorkspacePage {
  /** The developer's language. */
  language: () => string
  onState: (state: DevConnectionState) => void
  onRender: (view: unknown) => void
  onToast: (text: string) => void
  /** Called when the running App fails. */
  onFailure: (code: string) => void
}

interface Running {
  session?: SandboxSession
  capabilities: readonly Capability[]
}

/** Characters. The list of activities is narrow. */
const longestFailure = 240

/** Builds the invocation that the sidebar would send for the App's first entry. */
function firstInvocation({ manifest, ...snapshot }: DevSnapshot): RuntimeInvocation | undefined {
  const entry = manifest.contributes.items.find(
    (item) => item.surface === 'sidebar' && !('viewId' in item && item.viewId),
  )
  if (!entry) return undefined
  const { sessionId, appId, snapshotId, target } = snapshot
  return {
    installationId: `dev:${sessionId}`,
    appId,
    releaseId: snapshotId,
    target,
    contributionId: entry.id,
    commandId: manifest.commands.find(({ id }) => id === entry.handler)?.id ?? null,
    context: { surface: 'sidebar' },
  }
}

/** Runs the builds of an App under development in the usual sandbox, with in-memory data. */
export function startWorkspace(pairing: DevPairing, page: WorkspacePage) {
  const { sessionId, appId } = pairing
  let lastFault: string | undefined
  const fixture = createFixtureDataClient({
    sessionId,
    appId,
    capabilities: [],
    onRender(view) {
      page.onRender(view)
      const fault = findViewFault(view)
      // An App draws its page often, and the list of activities is short.
      if (fault && fault !== lastFault) page.onFailure(fault)
      lastFault = fault
    },
    onToast: page.onToast,
    onConfirm: () => false,
  })
  const answer =
    (method: string): RpcHandler =>
    async (payload, { signal }) => {
      try {
        return (await fixture.transport.request(method, payload, signal)) ?? null
      } catch (error) {
        // The App itself isn't told the reason.
        page.onFailure(`${method}: ${(error as Error).message}`.slice(0, longestFailure))
        throw error
      }
    }
  const broker = new RpcServer(Object.fromEntries(SDK_METHODS.map((method) => [method, answer(method)])))
  let running: Running = { capabilities: [] }
  /** The build that was started last. */
  let latest: DevSnapshot | undefined

  async function activate(snapshot: DevSnapshot): Promise<DevRuntimeHandle> {
    const previous = running
    latest = snapshot
    const capabilities = webTargetCapabilities(snapshot)
    fixture.setCapabilities(capabilities)
    let session: SandboxSession | undefined
    try {
      session = await startSandboxSession({
        bundle: snapshot.bundle,
        bootstrapUrl: sandboxBootstrapUrl(),
        hostOrigin: window.location.origin,
        broker,
      })
      running = { session, capabilities }
      await awaitDevActivation(session, pickSnapshotLocale(snapshot, page.language()))
    } catch (error) {
      // After a reconnect, a newer build may already have started: don't overwrite its state.
      if (latest === snapshot) {
        running = previous
        fixture.setCapabilities(previous.capabilities)
      }
      session?.dispose('dev-activation-failed')
      throw error
    }
    const started = session
    started.onFault(({ message }) => page.onFailure(message))
    started.onEvent(({ event, payload }) => {
      if (event === 'app.failed') page.onFailure(String(payload).slice(0, longestFailure))
    })
    const invocation = firstInvocation(snapshot)
    if (invocation) {
      started.invoke(invocation).catch((error: Error) => {
        // Ignore errors of a replaced or failed build.
        if (running.session === started) page.onFailure(error.message)
      })
    }
    return {
      async dispose(reason) {
        if (running.session === started) running = { capabilities }
        started.dispose(reason)
      },
    }
  }

  const connection = new DevConnection({ pairing, onState: page.onState, activate })
  connection.connect()

  return {
    confirm: () => connection.confirmPermissionExpansion(),
    /** Sends an event from the preview to the App. */
    emit(event: RemoteViewEvent) {
      try {
        running.session?.emit('ui.event', event)
      } catch {
        // The App has already failed, which was reported.
      }
    },
    end() {
      void connection.disconnect()
      fixture.reset()
    },
  }
}
