import type { RuntimeInvocation } from '../../contracts/apps/appContribution.ts'
import type { RemoteViewNode } from '../../contracts/apps/remoteView/remoteNodes.ts'
import type { RemoteView, RemoteViewEvent } from '../../contracts/apps/remoteView/remoteView.ts'
import { translations } from '../../texts/translations.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { errorCode } from '../../transport/errorCode.ts'
import { showAppNotification } from '../notifications/showAppNotification.ts'
import type { ArtifactResourceCache } from '../release/ArtifactResourceCache.ts'
import { loadRuntimeLocale } from '../release/loadRuntimeLocale.ts'
import { loadRuntimeMetadata } from '../release/loadRuntimeMetadata.ts'
import { iconResourceId } from '../remoteView/RemotePage.ts'
import { awaitRuntimeActivation } from '../runtime/awaitRuntimeActivation.ts'
import {
  createAppRuntimeManager,
  RuntimeAuthorizationError,
  sandboxBootstrapUrl,
} from '../runtime/createAppRuntimeManager.ts'
import { createHostBroker } from '../runtime/createHostBroker.ts'
import { loadRuntimeBundle } from '../runtime/loadRuntimeBundle.ts'
import type { RuntimeManager } from '../runtime/RuntimeManager.ts'
import { whileStopped } from '../sandbox/deadline.ts'
import { startSandboxSession } from '../sandbox/startSandboxSession.ts'

type LoadedLocale = Awaited<ReturnType<typeof loadRuntimeLocale>>

interface RemoteAppOptions {
  contributionKey: string
  /** Names the title among the App's texts. */
  titleKey: string
  language: string
  launchEntityId?: string
  /** The App's texts have loaded, and its icons can be. */
  onLocale: (locale: Pick<LoadedLocale, 'direction' | 'messages' | 'cache'> & { releaseId: string }) => void
  onRender: (view: RemoteView) => void
  /** Icons and pictures of the page have loaded. */
  onResources: () => void
  /** The command is done, whether or not it has drawn anything. */
  onReady: () => void
  onToast: (text: string) => void
  /** Another release has taken the place of this one, which hears of nothing any more. */
  onUpdated: () => void
  /** The App runs no longer. */
  onFailure: (error: unknown) => void
}

/** The icons and pictures that a page shows. */
function resourcesOf(node: RemoteViewNode): string[] {
  if ('children' in node) return node.children.flatMap(resourcesOf)
  if (node.type === 'image') return [node.resourceId]
  return (node.type === 'icon' || node.type === 'button') && node.icon ? [iconResourceId(node.icon)] : []
}

/** A picture that is missing keeps no other from being shown. */
const loadResources = (cache: ArtifactResourceCache, root: RemoteViewNode) =>
  Promise.allSettled(resourcesOf(root).map((id) => cache.preload([id])))

/** Questions that an App may ask until the user presses something in it. More would lock the user in. */
const mostQuestions = 3

/** Milliseconds in which an App stores what was typed last before its user went away. */
const timeToStore = 1000

/** Runs an App's worker for one visit of its page. */
export function startRemoteApp({
  contributionKey,
  titleKey,
  language,
  launchEntityId,
  ...page
}: RemoteAppOptions) {
  const visit = new AbortController()
  const { signal } = visit
  let running: { manager: RuntimeManager; invocation: RuntimeInvocation } | undefined
  let questions = 0
  let isUpdated = false

  const prepare = () =>
    apiClient.appContribution.prepare.mutate({
      target: 'web',
      key: contributionKey,
      context: { surface: 'sidebar' },
    })

  /** A lost connection says nothing about the permission, and must not end an App with all that it holds. */
  const revalidate = (invocation: RuntimeInvocation) =>
    prepare().catch((error) => {
      if (errorCode(error)) throw error
      return invocation
    })

  async function run() {
    // No digests there, so nothing could be checked.
    if (!window.isSecureContext) throw new Error(translations.t('app-needs-https'))
    const invocation = await prepare()
    if (signal.aborted) return
    const metadata = await loadRuntimeMetadata(invocation)
    const { locale, direction, messages, cache } = await loadRuntimeLocale(metadata, language)
    signal.addEventListener('abort', () => cache.dispose())
    if (signal.aborted) return cache.dispose()
    page.onLocale({ direction, messages, cache, releaseId: invocation.releaseId })

    const title = messages[titleKey] ?? invocation.appId
    // Without the title, "Your session has ended" would look like a message of ours.
    const textOf = (key: string) => `${title}: ${messages[key] ?? key}`
    const broker = createHostBroker(invocation, {
      onRender(view) {
        if (signal.aborted) return
        page.onRender(view)
        void loadResources(cache, view.root).then(() => !signal.aborted && page.onResources())
      },
      onToast: (key) => signal.aborted || page.onToast(textOf(key)),
      onConfirm: (key) =>
        !signal.aborted && ++questions <= mostQuestions && whileStopped(() => window.confirm(textOf(key))),
      onNotification: (notification) =>
        showAppNotification({
          ...notification,
          appId: invocation.appId,
          appLabel: title,
          capabilityGranted: metadata.capabilities.includes('device:notifications'),
        }),
    })
    const manager = createAppRuntimeManager({
      authorizationCacheMs: 1000,
      revalidate,
      reportFailure(installationId, reason) {
        apiClient.appInstallation.reportRuntimeFailure.mutate({ installationId, reason }).catch(console.warn)
        // A crashed App would leave its last page, on which nothing works.
        fail(new Error(reason))
      },
      loadBundle: (_, options) =>
        loadRuntimeBundle(invocation, { ...options, artifactSha256: metadata.artifactSha256 }),
      async startSession({ invocation: asked, bundle, signal: activation }) {
        const isPrepared =
          asked.installationId === invocation.installationId && asked.releaseId === invocation.releaseId
        if (!isPrepared) throw new Error('AUTHORIZATION_CHANGED')
        const session = await startSandboxSession({
          bundle,
          bootstrapUrl: sandboxBootstrapUrl(),
          hostOrigin: window.location.origin,
          broker,
          signal: activation,
        })
        try {
          await awaitRuntimeActivation(session, { locale, direction, messages, launchEntityId })
          return session
        } catch (error) {
          session.dispose('activation-failed')
          throw error
        }
      },
    })
    running = { manager, invocation }
    signal.addEventListener('abort', () => setTimeout(() => manager.disposeAll('view-closed'), timeToStore))
    await manager.invoke(invocation, { signal })
    if (!signal.aborted) page.onReady()
  }

  function fail(error: unknown) {
    if (signal.aborted) return
    end()
    page.onFailure(error)
  }

  const end = () => visit.abort(new DOMException('App view closed', 'AbortError'))

  run().catch(fail)

  return {
    /** Ends the App, with all that it was doing. */
    end,
    /** Tells the App what the user has done. Resolves with false if that did not arrive, although the App runs on. */
    async emit(event: RemoteViewEvent): Promise<boolean> {
      if (event.name === 'press') questions = 0
      if (!running) return false
      const { manager, invocation } = running
      const { installationId, releaseId } = invocation
      const hasArrived = await manager.emit(installationId, releaseId, 'ui.event', event).catch((error) => {
        isUpdated ||= error instanceof RuntimeAuthorizationError
        return false
      })
      if (isUpdated) page.onUpdated()
      if (isUpdated || hasArrived || manager.activeCount > 0) return isUpdated || hasArrived
      // It was uninstalled meanwhile, so nothing on its page works any more.
      fail(new Error(translations.t('operation-failed')))
      return true
    },
  }
}
