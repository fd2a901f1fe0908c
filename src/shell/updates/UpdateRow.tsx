/*
 * Draws the settings row for updates together with its own dialog. The button's press depends on
 * the status: it opens the store, starts a check or just shows the dialog. The row and the dialog
 * share the handlers made by act, so work started from either place is followed in the dialog,
 * while the state itself comes from the parent.
 */
import { useState } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { AsyncButton } from '../../ui/controls/buttons/Button.tsx'
import { SettingsRow, SettingsRowLabel } from '../../ui/settings/SettingsRow.tsx'
import { UpdateDialog } from './UpdateDialog.tsx'
import {
  checkForUpdates,
  downloadUpdate,
  inBackground,
  installUpdate,
  openAppStore,
} from './updateService.ts'
import { offersVersion, type UpdateState } from './updateState.ts'

/**
 * In these statuses a press starts a new check. In the others, apart from "store", it opens the
 * dialog and leaves the next step to its buttons.
 */
const checkable: readonly UpdateState['status'][] = ['idle', 'up-to-date', 'error']

/** State of the application's update, with a button for the next step. */
export function UpdateRow({ state }: { state: UpdateState }) {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  const { status, availableVersion } = state
  const isAnnounced = offersVersion(state)
  /** Opens the dialog first, which shows the progress. */
  const act = (call: () => Promise<unknown>) => () => {
    setOpen(true)
    inBackground(call())
  }
  // Made once per render and used by both the row and the dialog. Calling setOpen(true) from
  // inside the open dialog changes nothing.
  const [check, openStore] = [act(checkForUpdates), act(openAppStore)]

  function press() {
    if (status === 'store') openStore()
    else if (checkable.includes(status)) check()
    else setOpen(true)
  }
  // A known version takes precedence over the hint for the status, so the row can name the latest
  // version even after an error.
  return (
    <>
      <SettingsRow
        leftContent={
          <SettingsRowLabel
            title={t(isAnnounced ? 'new-client-version-available' : 'app-update')}
            description={
              availableVersion
                ? t('desktop-latest-version', { version: availableVersion })
                : t(hints[status] ?? 'desktop-update-automatic')
            }
          />
        }
        rightContent={
          <AsyncButton size="sm" isLoading={status === 'checking'} onClick={press}>
            {t(buttonLabelOf(state))}
          </AsyncButton>
        }
      />
      <UpdateDialog
        isOpen={isOpen}
        onClose={() => setOpen(false)}
        state={state}
        onCheck={check}
        onDownload={act(downloadUpdate)}
        onInstall={act(installUpdate)}
        onOpenStore={openStore}
      />
    </>
  )
}

/**
 * Gives a translation key, and has to fit what press does for the same status.
 */
function buttonLabelOf(state: UpdateState): string {
  if (state.status === 'store') return 'open-mac-app-store'
  return offersVersion(state) ? 'view-update' : 'check-for-updates'
}

/**
 * A status that isn't listed gets "desktop-update-automatic".
 */
const hints: { [Status in UpdateState['status']]?: string } = {
  error: 'desktop-update-error',
  'up-to-date': 'desktop-update-current',
  manual: 'desktop-update-manual-short',
  store: 'desktop-update-store-short',
}
