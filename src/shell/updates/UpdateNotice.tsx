/*
 * Draws the button in the sidebar that announces a version, from one of two sources. With a native
 * updater it follows the update state and fires openUpdateEvent, which the update prompt listens
 * for. In browsers it compares the running version with the one last seen in storage, and a click
 * marks it as seen and opens the release notes. Both variants share NoticeButton.
 */
import './updates.css'
import { useEffect, useState } from 'react'
import { ControlTooltip } from '../../ui/controls/floating/ControlTooltip.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { useReleaseNoteTexts } from './releaseNotes/releaseNoteTexts.ts'
import { hasNativeUpdater } from './updateService.ts'
import { offersVersion } from './updateState.ts'
import { useUpdateState } from './useUpdateState.ts'
import {
  appVersion,
  compareVersions,
  isNewerThanSeen,
  markVersionSeen,
  openReleaseNotes,
  openUpdateEvent,
  readSeenVersion,
} from './versions.ts'

interface UpdateNoticeProps {
  /** For the styles of the sidebar. */
  collapsed?: boolean
}

/** Announces a newer application, or in browsers what is new in this one. */
export const UpdateNotice = ({ collapsed = false }: UpdateNoticeProps) =>
  hasNativeUpdater() ? <NativeNotice collapsed={collapsed} /> : <WebNotice collapsed={collapsed} />

function NativeNotice({ collapsed }: Required<UpdateNoticeProps>) {
  const { texts } = useReleaseNoteTexts()
  const state = useUpdateState()
  // An error keeps the notice as long as a version is known, so the dialog with its retry stays
  // within reach.
  if (!state?.availableVersion || !(offersVersion(state) || state.status === 'error')) return null
  // Equal or older versions are no news: 1.2.0 offered to an installed 1.2.0 draws nothing.
  if (compareVersions(state.availableVersion, state.currentVersion) <= 0) return null
  return (
    <NoticeButton
      version={state.availableVersion}
      action={texts.update}
      collapsed={collapsed}
      onClick={() => window.dispatchEvent(new Event(openUpdateEvent))}
    />
  )
}

function WebNotice({ collapsed }: Required<UpdateNoticeProps>) {
  const { texts } = useReleaseNoteTexts()
  // Read once when mounting, so marking the version as seen elsewhere doesn't hide a notice that
  // is already on screen.
  const [isShown, setShown] = useState(() => isNewerThanSeen(appVersion, readSeenVersion()))
  useEffect(() => {
    // Without a stored version there is nothing to compare with, so the current one is stored
    // quietly and a later version can then be recognised as new.
    if (!isShown && !readSeenVersion()) markVersionSeen(appVersion)
  }, [isShown])
  if (!isShown) return null
  return (
    <NoticeButton
      version={appVersion}
      action={texts.releaseNotes}
      collapsed={collapsed}
      onClick={() => {
        // The stored version keeps the notice away after the next load, and setShown removes it
        // now.
        markVersionSeen(appVersion)
        setShown(false)
        openReleaseNotes()
      }}
    />
  )
}

interface NoticeButtonProps extends Required<UpdateNoticeProps> {
  version: string
  action: string
  onClick: () => void
}

function NoticeButton({ version, action, collapsed, onClick }: NoticeButtonProps) {
  const { texts } = useReleaseNoteTexts()
  // Serves as the accessible name and as the tooltip, because the visible text names neither the
  // version nor the action.
  const label = `${texts.newVersion} v${version} · ${action}`
  return (
    <button
      type="button"
      className="update-notice"
      data-collapsed={collapsed}
      aria-label={label}
      onClick={onClick}
    >
      <Icon icon="tabler:download" width={16} />
      <span aria-hidden="true">{texts.update}</span>
      <ControlTooltip side="top">{label}</ControlTooltip>
    </button>
  )
}
