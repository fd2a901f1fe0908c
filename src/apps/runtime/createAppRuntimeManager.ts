import type { RuntimeInvocation } from '../../contracts/apps/appContribution.ts'
import { startSandboxSession } from '../sandbox/startSandboxSession.ts'
import { loadRuntimeBundle } from './loadRuntimeBundle.ts'
import type { RpcServer } from './RpcServer.ts'
import { RuntimeManager, type RuntimeManagerOptions, type RuntimeSession } from './RuntimeManager.ts'

/** The release or the permissions have changed since the App was started. */
export class RuntimeAuthorizationError extends Error {
  override readonly name = 'RuntimeAuthorizationError'
  readonly code = 'AUTHORIZATION_CHANGED'

  constructor() {
    super('AUTHORIZATION_CHANGED')
  }
}

const isSame = (a: RuntimeInvocation, b: RuntimeInvocation) =>
  a.installationId === b.installationId &&
  a.appId === b.appId &&
  a.releaseId === b.releaseId &&
  a.target === b.target &&
  a.contributionId === b.contributionId &&
  a.commandId === b.commandId &&
  JSON.stringify(a.context) === JSON.stringify(b.context)

interface Start {
  invocation: RuntimeInvocation
  bundle: string
  signal: AbortSignal
}

interface AppRuntimeOptions extends Pick<RuntimeManagerOptions, 'reportFailure' | 'authorizationCacheMs'> {
  /** Fetches the invocation again, to compare it with the running one. */
  revalidate: (invocation: RuntimeInvocation) => Promise<RuntimeInvocation>
  loadBundle?: (invocation: RuntimeInvocation, options: { signal: AbortSignal }) => Promise<string>
  startSession?: (start: Start) => Promise<RuntimeSession>
  /** Handles the App's requests. */
  broker?: RpcServer
  bootstrapUrl?: string
  hostOrigin?: string
}

/** The URL of the sandbox's script, which is part of the client. */
export const sandboxBootstrapUrl = () => new URL('/sandbox-bootstrap.js', window.location.origin).href

/** Creates a manager that ends Apps when the service no longer authorizes them. */
export function createAppRuntimeManager({
  revalidate,
  loadBundle = loadRuntimeBundle,
  startSession,
  broker,
  bootstrapUrl,
  hostOrigin,
  ...options
}: AppRuntimeOptions): RuntimeManager {
  return new RuntimeManager({
    ...options,
    async assertRunnable(invocation) {
      if (!isSame(await revalidate(invocation), invocation)) throw new RuntimeAuthorizationError()
    },
    async createSession(invocation, { signal }) {
      const bundle = await loadBundle(invocation, { signal })
      if (startSession) return startSession({ invocation, bundle, signal })
      const origin = hostOrigin ?? globalThis.window?.location.origin
      if (!origin) throw new Error('A browser host origin is required')
      return startSandboxSession({
        bundle,
        bootstrapUrl: bootstrapUrl ?? sandboxBootstrapUrl(),
        hostOrigin: origin,
        broker,
        signal,
      })
    },
  })
}
