import { desktopShell, isDesktopApp } from '../../platform/desktopShell.ts'
import { callPlugin, isAndroid } from '../../platform/phoneShell.ts'
import { idleUpdateState, isBusy, normalizeUpdateState, type UpdateState } from './updateState.ts'

// Updates of the desktop and the Android application. The native side does the work; this module calls it and publishes
// its state. The desktop application sends events, Android has to be polled.

type Listener = (state: UpdateState) => void

/** Milliseconds between two polls, and before the first one of a download. */
const pollInterval = 700
const firstDownloadPoll = 250

let lastState: UpdateState | undefined
const listeners = new Set<Listener>()
let stopListeningToDesktop: (() => void) | undefined
let pollTimer: ReturnType<typeof setTimeout> | undefined
/** On Android, starting a download also asks for its installation. */
let installWhenReady = false
/** Android shows the setting that allows installations. Nothing changes until the user comes back. */
let awaitingInstallPermission = false

/** A browser has none: its page is always the newest version. */
export const hasNativeUpdater = () => isDesktopApp() || isAndroid()

const isPolled = () => !isDesktopApp() && isAndroid()

export async function getUpdateState(): Promise<UpdateState> {
  const state = await callShell('getUpdateState')
  return isPolled() ? schedulePoll(publishUpdateState(state)) : state
}

export const checkForUpdates = () =>
  endBusyStateOnFailure(async () => schedulePoll(publishUpdateState(await callShell('checkForUpdates'))))

export const downloadUpdate = () =>
  endBusyStateOnFailure(async () => {
    installWhenReady = isPolled()
    return schedulePoll(publishUpdateState(await callShell('downloadUpdate')), firstDownloadPoll)
  })

export const installUpdate = () =>
  endBusyStateOnFailure(async () => {
    // Before the call: a poll that ends meanwhile must not start a second installation.
    installWhenReady = false
    const state = await callShell('installUpdate')
    if (!isPolled()) return getUpdateState()
    if (state.requiresPermission) {
      awaitingInstallPermission = true
      stopPolling()
    }
    return publishUpdateState(state)
  })

export const openAppStore = async (): Promise<unknown> => (await desktopShell()?.openAppStore?.()) ?? false

/** Ignores errors: the update state shows them. */
export const inBackground = (call: Promise<unknown>) => void call.catch(() => {})

/** Calls back with the last state, if there is one, and with each that follows. Returns an unsubscribe function. */
export function subscribeUpdateState(listener: Listener): () => void {
  listeners.add(listener)
  if (lastState) listener(lastState)
  if (isPolled()) {
    document.addEventListener('visibilitychange', onVisibilityChange)
    getUpdateState().catch(() => {})
  } else {
    stopListeningToDesktop ??= desktopShell()?.onUpdateState?.((state) =>
      publishUpdateState(normalizeUpdateState(state)),
    )
  }
  return () => {
    listeners.delete(listener)
    if (listeners.size > 0) return
    stopListeningToDesktop?.()
    stopListeningToDesktop = undefined
    stopPolling()
  }
}

type ShellCall = 'getUpdateState' | 'checkForUpdates' | 'downloadUpdate' | 'installUpdate'

async function callShell(name: ShellCall): Promise<UpdateState> {
  const desktop = desktopShell()
  if (desktop) {
    // Older desktop applications lack these calls.
    if (!desktop[name]) throw new Error(`This application has no ${name}`)
    return normalizeUpdateState(await desktop[name]())
  }
  if (!isAndroid()) return idleUpdateState
  return normalizeUpdateState(
    await callPlugin('QuenzoUpdater', name === 'getUpdateState' ? 'getState' : name),
  )
}

function publishUpdateState(state: UpdateState): UpdateState {
  lastState = state
  for (const listener of [...listeners]) listener(state)
  return state
}

const publishFailure = () => publishUpdateState({ ...(lastState ?? idleUpdateState), status: 'error' })

/**
 * While the application checks or downloads, the dialog has no buttons and can't be closed. If the call behind that fails,
 * no later state would end it.
 */
async function endBusyStateOnFailure(call: () => Promise<UpdateState>): Promise<UpdateState> {
  try {
    return await call()
  } catch (error) {
    installWhenReady = false
    if (lastState && isBusy(lastState)) publishFailure()
    throw error
  }
}

function schedulePoll(state: UpdateState, delay = pollInterval): UpdateState {
  if (isPolled() && isBusy(state) && !awaitingInstallPermission) {
    pollTimer ??= setTimeout(() => {
      pollTimer = undefined
      void pollUpdateState()
    }, delay)
  }
  return state
}

function stopPolling() {
  clearTimeout(pollTimer)
  pollTimer = undefined
}

async function pollUpdateState() {
  try {
    const { status } = await getUpdateState()
    if (status === 'ready' && installWhenReady) await installUpdate()
  } catch {
    publishFailure()
  }
}

async function resumeAfterInstallPermission() {
  try {
    const { status, requiresPermission } = await getUpdateState()
    if (status === 'ready' && !requiresPermission) await installUpdate()
  } catch {
    publishFailure()
  }
}

function onVisibilityChange() {
  if (document.visibilityState !== 'visible') return
  if (!awaitingInstallPermission) return void pollUpdateState()
  awaitingInstallPermission = false
  void resumeAfterInstallPermission()
}
