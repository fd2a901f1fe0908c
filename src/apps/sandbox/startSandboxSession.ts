import { byteLength, MAX_BUNDLE_BYTES } from '../../contracts/apps/runtimeLimits.ts'
import { RpcServer } from '../runtime/RpcServer.ts'
import { buildSandboxDocument } from './buildSandboxDocument.ts'
import { RuntimeInvocationError } from './runtimeErrors.ts'
import { pageEnvironment, type SandboxEnvironment } from './SandboxEnvironment.ts'
import { SandboxSession } from './SandboxSession.ts'

interface SandboxOptions {
  bundle: string
  bootstrapUrl: string
  hostOrigin: string
  /** Handles the App's requests. If undefined, all are refused. */
  broker?: RpcServer
  environment?: SandboxEnvironment
  startTimeoutMs?: number
  signal?: AbortSignal
}

/** Runs an App's program in a sandbox. Resolves when it has started. */
export async function startSandboxSession({
  bundle,
  bootstrapUrl,
  hostOrigin,
  broker = new RpcServer(),
  environment = pageEnvironment,
  startTimeoutMs,
  signal,
}: SandboxOptions): Promise<SandboxSession> {
  if (byteLength(bundle) > MAX_BUNDLE_BYTES) throw new RuntimeInvocationError('BUNDLE_TOO_LARGE')
  const [sessionId, cspNonce] = [environment.randomId(), environment.randomId()]
  const frame = environment.createFrame(
    buildSandboxDocument({ sessionId, cspNonce, bootstrapUrl, hostOrigin }),
  )
  const session = new SandboxSession({ sessionId, environment, frame, broker })
  try {
    await session.start(bundle, startTimeoutMs, signal)
    return session
  } catch (error) {
    session.dispose('activation-failed')
    throw error
  }
}
