import type { RuntimeInvocation } from '../../contracts/apps/appContribution.ts'
import { shownTitle } from '../../contracts/apps/consent/shownTitle.ts'
import type { RemoteViewNode } from '../../contracts/apps/remoteView/remoteNodes.ts'
import type { RemoteView, RemoteViewEvent } from '../../contracts/apps/remoteView/remoteView.ts'
import { createUnloadSwitch } from '../../platform/askBeforeUnload.ts'
import { sleep } from '../../platform/sleep.ts'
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
import { type AppActivity, whenIdle } from './whenIdle.ts'

type LoadedLocale = Awaited<ReturnType<typeof loadRuntimeLocale>>

interface RemoteAppOptions {
  contributionKey: string
  /** The key of the title in the App's texts. */
  titleKey: string
  language: string
  launchEntityId?: string
  /** Called when the texts are loaded. Icons can be loaded from then on. */
  onLocale: (locale: Pick<LoadedLocale, 'direction' | 'cache'> & { title: string; releaseId: string }) => void
  onRender: (view: RemoteView) => void
  /** Called when icons and pictures of the page are loaded. */
  onResources: () => void
  /** Called when the command has finished, even if it has rendered nothing. */
  onReady: () => void
  onToast: (text: string) => void
  /** Called when something that the user has pressed in the App has failed. */
  onFailedAction: (text: string) => void
  /** Called when the App was updated. The running release gets no further events. */
  onUpdated: () => void
  /** Called when the App has ended with an error. */
  onFailure: (error: unknown) => void
  /** Called when the App has ended because the user may no longer run it. */
  onRefused: () => void
}

/** Returns the ids of all icons and pictures on a page. */
function resourcesOf(node: RemoteViewNode): string[] {
  if ('children' in node) return node.children.flatMap(resourcesOf)
  if (node.type === 'image') return [node.resourceId]
  return (node.type === 'icon' || node.type === 'button') && node.icon ? [iconResourceId(node.icon)] : []
}

/** Loads each resource separately, so that a missing one doesn't affect the others. */
const loadResources = (cache: ArtifactResourceCache, root: RemoteViewNode) =>
  Promise.allSettled(resourcesOf(root).map((id) => cache.preload([id])))

/** The maximum number of dialogs until the next press in the App. More could lock the user in. */
const mostQuestions = 3

/** An App may send a request again within so many milliseconds after it was lost. */
const timeToTryAgain = 3000

/** What the service says of an App that may no longer run. */
const refusals = ['UNAUTHORIZED', 'FORBIDDEN', 'NOT_FOUND', 'BAD_REQUEST', 'CONFLICT']

/** What Apps are saving, by the keys of their entries. They go on with it when people have left them. */
const saving = new Map<string, Promise<void>>()

/** Milliseconds for which people who come back wait for that. */
const mostTimeToWait = 5000

/** Runs an App's worker while its page is open. */
export function startRemoteApp({
  contributionKey,
  titleKey,
  language,
  launchEntityId,
  ...page
}: RemoteAppOptions) {
  const visit = new AbortController()
  const { signal } = visit
  let running: { manager: RuntimeManager; invocation: RuntimeInvocation; activity: AppActivity } | undefined
  let eventsOnTheWay = 0
  let lastLoss = 0
  let isAsking = false
  const askBeforeUnload = createUnloadSwitch()
  let questions = 0
  let isUpdated = false

  const prepare = () =>
    apiClient.appContribution.prepare.mutate({
      target: 'web',
      key: contributionKey,
      context: { surface: 'sidebar' },
    })

  /** Ignores faults of the connection and of the service, which must not end an App with unsaved data. */
  const revalidate = (invocation: RuntimeInvocation) =>
    prepare().catch((error) => {
      if (refusals.includes(errorCode(error) ?? '')) throw error
      return invocation
    })

  async function run() {
    // Without a secure context, digests can't be verified.
    if (!window.isSecureContext) throw new Error(translations.t('app-needs-https'))
    const invocation = await prepare()
    if (signal.aborted) return
    const metadata = await loadRuntimeMetadata(invocation)
    const { locale, direction, messages, cache } = await loadRuntimeLocale(metadata, language)
    signal.addEventListener('abort', () => cache.dispose())
    if (signal.aborted) return cache.dispose()
    const title = shownTitle(messages[titleKey] ?? '', invocation.appId)
    page.onLocale({ title, direction, cache, releaseId: invocation.releaseId })
    await Promise.race([saving.get(contributionKey), sleep(mostTimeToWait)])
    if (signal.aborted) return

    // The title shows who is asking: otherwise "Your session has ended" would look like our own message.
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
      onLostRequest() {
        lastLoss = Date.now()
      },
    })
    const manager = createAppRuntimeManager({
      authorizationCacheMs: 1000,
      revalidate,
      reportFailure(installationId, reason) {
        apiClient.appInstallation.reportRuntimeFailure.mutate({ installationId, reason }).catch(console.warn)
        // Otherwise the last page would stay visible without working.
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
          session.onEvent(({ event }) => {
            if (event !== 'app.failed' || signal.aborted) return
            page.onFailedAction(`${title}: ${translations.t('operation-failed')}`)
          })
          return session
        } catch (error) {
          session.dispose('activation-failed')
          throw error
        }
      },
    })
    const activity: AppActivity = {
      isBusy: () => eventsOnTheWay > 0 || broker.inFlightCount > 0,
      isCutOff: () => !navigator.onLine || Date.now() < lastLoss + timeToTryAgain,
    }
    running = { manager, invocation, activity }
    signal.addEventListener('abort', async () => {
      await whenIdle(activity)
      manager.disposeAll('view-closed')
    })
    await manager.invoke(invocation, { signal })
    if (!signal.aborted) page.onReady()
  }

  function fail(error: unknown) {
    if (signal.aborted) return
    end()
    page.onFailure(error)
  }

  /** Closing the page would end the App before it has saved the input. */
  async function askWhileSaving(activity: AppActivity) {
    if (isAsking) return
    isAsking = true
    askBeforeUnload(true)
    const saved = whenIdle(activity)
    saving.set(contributionKey, saved)
    await saved
    askBeforeUnload(false)
    isAsking = false
  }

  const end = () => visit.abort(new DOMException('App view closed', 'AbortError'))

  run().catch(fail)

  return {
    /** Ends the App. */
    end,
    /** Sends a user event to the App. Resolves to false if it was not delivered although the App is still running. */
    async emit(event: RemoteViewEvent): Promise<boolean> {
      if (event.name === 'press') questions = 0
      if (!running) return false
      const { manager, invocation, activity } = running
      const { installationId, releaseId } = invocation
      eventsOnTheWay++
      void askWhileSaving(activity)
      const hasArrived = await manager.emit(installationId, releaseId, 'ui.event', event).catch((error) => {
        isUpdated ||= error instanceof RuntimeAuthorizationError
        return false
      })
      eventsOnTheWay--
      if (isUpdated) {
        page.onUpdated()
        return true
      }
      if (hasArrived || manager.activeCount > 0) return hasArrived
      if (signal.aborted) return true
      end()
      page.onRefused()
      return true
    },
  }
}
