/*
 * Owns the update dialog that can open outside the settings. On Android it starts a check after a
 * delay and opens by itself for a new version that isn't ignored; on other native platforms it
 * waits for openUpdateEvent. The update state comes from useUpdateState, so the handlers only
 * start work in the service and the dialog follows the state.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import { deviceStorage } from '../../platform/deviceStorage.ts'
import { isAndroid } from '../../platform/phoneShell.ts'
import { UpdateDialog } from './UpdateDialog.tsx'
import {
  checkForUpdates,
  downloadUpdate,
  hasNativeUpdater,
  inBackground,
  installUpdate,
  openAppStore,
} from './updateService.ts'
import { promptInitialUpdateState, type UpdateState } from './updateState.ts'
import { useUpdateState } from './useUpdateState.ts'
import { openUpdateEvent } from './versions.ts'

/** Milliseconds after the start, so as not to delay the first screen. */
const firstCheck = 12_000

const ignoredVersionKey = 'quenzo:android-ignored-update-version'

export const readIgnoredUpdateVersion = () => deviceStorage.get(ignoredVersionKey)
/**
 * There is room for one version: ignoring 1.3.0 replaces an ignored 1.2.0.
 */
export const writeIgnoredUpdateVersion = (version: string) =>
  void deviceStorage.set(ignoredVersionKey, version)

/** Offers an update of the application: on Android by itself, elsewhere when the sidebar's notice asks for it. */
export const UpdatePrompt = () => hasNativeUpdater() && <NativeUpdatePrompt />

function NativeUpdatePrompt() {
  const state = useUpdateState() ?? promptInitialUpdateState
  const [isOpen, setOpen] = useState(false)
  const [offeredVersion, setOfferedVersion] = useState<string>()
  const newVersion = newVersionOf(state)
  // Sets state during rendering, which makes React render again at once. Remembering the offered
  // version first ends that loop, and it keeps a closed dialog from opening again for the same
  // version. An ignored version is remembered too, but doesn't open the dialog.
  if (isAndroid() && newVersion && newVersion !== offeredVersion) {
    setOfferedVersion(newVersion)
    if (newVersion !== readIgnoredUpdateVersion()) setOpen(true)
  }

  // An effect event sees the status at the moment the timer fires, not the one from mounting. If
  // something else has started a check by then, no second one follows.
  const checkUnlessKnown = useEffectEvent(() => {
    if (state.status === 'idle') inBackground(checkForUpdates())
  })
  useEffect(() => {
    if (!isAndroid()) return
    const timer = setTimeout(() => checkUnlessKnown(), firstCheck)
    return () => clearTimeout(timer)
  }, [])

  useEffect(() => {
    const open = () => setOpen(true)
    window.addEventListener(openUpdateEvent, open)
    return () => window.removeEventListener(openUpdateEvent, open)
  }, [])

  async function download() {
    const { status } = await downloadUpdate()
    // The download goes on after the call here, so the dialog gets out of the way. With another
    // status it stays open and shows the result.
    if (status === 'downloading') setOpen(false)
  }

  function ignore(version: string) {
    writeIgnoredUpdateVersion(version)
    setOpen(false)
  }

  return (
    <UpdateDialog
      isOpen={isOpen}
      onClose={() => setOpen(false)}
      state={state}
      onCheck={() => inBackground(checkForUpdates())}
      onDownload={() => inBackground(download())}
      onInstall={() => inBackground(installUpdate())}
      onOpenStore={() => inBackground(openAppStore())}
      onIgnore={isAndroid() && newVersion ? () => ignore(newVersion) : undefined}
    />
  )
}

/**
 * Null once the status moves on, even if availableVersion is still set. A running download
 * therefore neither opens the dialog nor offers to ignore the version.
 */
const newVersionOf = ({ status, availableVersion }: UpdateState) =>
  status === 'available' ? availableVersion : null
