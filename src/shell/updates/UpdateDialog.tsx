/*
 * Shows one update state as a modal: a title, the versions, a message, release notes, the
 * download's progress and the buttons for the next step. It keeps no state of its own; the owner
 * passes the state and the handlers, and a changed status alone moves the dialog on. The status
 * picks the texts through titles and messageOf, and nextStepOf names the handler that
 * UpdateButtons then looks up among the props. The same dialog serves Android and the desktop,
 * which differ in wording and not in handlers.
 */
import './updates.css'
import { isAndroid } from '../../platform/phoneShell.ts'
import { formatPercent } from '../../texts/formatPercent.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { BackAwareModal } from '../../ui/controls/panels/Modal.tsx'
import { PanelBody, PanelFooter, PanelHeader } from '../../ui/controls/panels/Panel.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { formatTransferSize } from './formatTransferSize.ts'
import { productReleases } from './releaseNotes/productReleases.ts'
import { useReleaseNoteTexts } from './releaseNotes/releaseNoteTexts.ts'
import { isBusy, offersVersion, type UpdateState } from './updateState.ts'

interface UpdateDialogProps {
  isOpen: boolean
  onClose: () => void
  state: UpdateState
  onCheck: () => void
  onDownload: () => void
  onInstall: () => void
  /**
   * Without this handler the "store" status has no primary button, because UpdateButtons draws one
   * only if it finds the handler.
   */
  onOpenStore?: () => void
  /** Offered in place of "later". */
  onIgnore?: () => void
}

/** An update from the check to the installation. It can't be closed while the application is busy with it. */
export function UpdateDialog({ isOpen, onClose, state, ...actions }: UpdateDialogProps) {
  const { t } = useTranslation()
  const { status, currentVersion, availableVersion } = state
  // Being busy blocks each way out together: onOpenChange is ignored, dismissing is off, and the
  // close button and the footer are missing. Changing one of them alone would leave a way to close
  // the dialog in the middle of the work.
  const busy = isBusy(state)
  return (
    <BackAwareModal
      isOpen={isOpen}
      onOpenChange={() => !busy && onClose()}
      size="sm"
      placement="center"
      isDismissable={!busy}
      hideCloseButton={busy}
    >
      <div className="update-head">
        <img src="/logo.png" alt="" width={40} height={40} />
        <div className="min-w-0">
          <PanelHeader className="p-0">{t(titles[status] ?? 'app-update')}</PanelHeader>
          <p className="text-muted text-xs tabular-nums">
            v{currentVersion}
            {availableVersion && ` → v${availableVersion}`}
          </p>
        </div>
      </div>
      <PanelBody className="flex flex-col gap-4 text-sm">
        <p>{t(messageOf(state))}</p>
        <ReleaseNotes state={state} />
        {status === 'downloading' && <DownloadProgress state={state} />}
      </PanelBody>
      {!busy && <UpdateButtons state={state} onClose={onClose} {...actions} />}
    </BackAwareModal>
  )
}

/**
 * A status that isn't listed gets the title "app-update". "downloading" shares its title with
 * "available", so the heading stays the same when the download starts.
 */
const titles: { [Status in UpdateState['status']]?: string } = {
  store: 'mac-app-store-updates',
  ready: 'desktop-update-ready',
  available: 'new-client-version-available',
  downloading: 'new-client-version-available',
}

/** The translation key of what the state means for the user. */
function messageOf({ status, manualInstall, requiresPermission }: UpdateState): string {
  switch (status) {
    case 'idle':
      return isAndroid() ? 'android-update-idle' : 'desktop-update-idle'
    case 'available':
      // Changes the message only; nextStepOf ignores manualInstall and still offers the download.
      return manualInstall ? 'desktop-update-manual-install' : 'desktop-update-available'
    case 'up-to-date':
      return 'desktop-update-current'
    case 'ready':
      if (!isAndroid()) return 'desktop-update-restart'
      return requiresPermission ? 'android-update-permission' : 'android-update-install-ready'
    default:
      // The key is built from the status, so each status without a case above needs a text of that
      // name: "downloading" looks up "desktop-update-downloading".
      return `desktop-update-${status}`
  }
}

/**
 * Prefers the notes that came with the state, and otherwise lists up to four changes of the first
 * bundled release. Draws nothing if the state offers no version or if there are no notes of either
 * kind.
 */
function ReleaseNotes({ state }: { state: UpdateState }) {
  const { t } = useTranslation()
  const { language } = useReleaseNoteTexts()
  // Without a bundled release this is an empty list, so the test below needs no case for
  // undefined.
  const changes = productReleases.releases[0]?.changes ?? []
  const { releaseNotes } = state
  if (!offersVersion(state) || (!releaseNotes && changes.length === 0)) return null
  // The state's notes come in an unknown language, so the browser derives their direction from the
  // text. The bundled titles have a known language and are marked with it, as it is chosen apart
  // from the texts of t.
  return (
    <section className="update-notes" aria-label={t('release-notes')}>
      <h3>{t('release-notes')}</h3>
      {releaseNotes ? (
        <p className="whitespace-pre-line" dir="auto">
          {releaseNotes}
        </p>
      ) : (
        <ul lang={language} dir="ltr">
          {changes.slice(0, 4).map(({ id, title }) => (
            <li key={id}>{title[language]}</li>
          ))}
        </ul>
      )}
    </section>
  )
}

/**
 * A missing percent counts as 0. With 41.6 the bar stands at 41.6, while the number beside it is
 * formatted from 42. Unknown sizes are shown as zero by formatTransferSize.
 */
function DownloadProgress({ state: { percent, transferred, total } }: { state: UpdateState }) {
  const { t } = useTranslation()
  return (
    <div aria-live="polite">
      <progress
        className="update-progress"
        aria-label={t('desktop-update-download-progress')}
        max={100}
        value={percent ?? 0}
      />
      <div className="flex justify-between text-muted text-xs tabular-nums">
        <span>{formatPercent(Math.round(percent ?? 0))}</span>
        <span>
          {formatTransferSize(transferred)} / {formatTransferSize(total)}
        </span>
      </div>
    </div>
  )
}

interface NextStep {
  /** A translation key. */
  label: string
  /**
   * The name of a handler in UpdateDialogProps and not the handler itself, so that nextStepOf
   * needs nothing but the state.
   */
  action: 'onCheck' | 'onDownload' | 'onInstall' | 'onOpenStore'
  icon?: string
}

/** The next action of the update. Undefined for previews, which are updated manually. */
function nextStepOf({ status, requiresPermission }: UpdateState): NextStep | undefined {
  switch (status) {
    case 'idle':
    case 'up-to-date':
      return { label: 'check-for-updates', action: 'onCheck', icon: 'tabler:refresh' }
    case 'error':
      // A retry starts again with the check, whichever step failed before.
      return { label: 'retry', action: 'onCheck', icon: 'tabler:refresh' }
    case 'available':
      return { label: 'download-update', action: 'onDownload', icon: 'tabler:download' }
    case 'store':
      return { label: 'open-mac-app-store', action: 'onOpenStore' }
    case 'ready':
      if (!isAndroid()) return { label: 'restart-and-install', action: 'onInstall' }
      // Both labels lead to onInstall, so the handler has to cope with a missing permission
      // itself.
      return { label: requiresPermission ? 'allow-installation' : 'install-update', action: 'onInstall' }
    default:
      // Without a step the footer holds just the button for closing or ignoring.
      return undefined
  }
}

function UpdateButtons({ state, onClose, onIgnore, ...actions }: Omit<UpdateDialogProps, 'isOpen'>) {
  const { t } = useTranslation()
  const step = nextStepOf(state)
  // Undefined if there is no step, or if the step's handler wasn't passed. The primary button is
  // left out in both cases.
  const onStep = step && actions[step.action]
  // onIgnore replaces onClose on the first button, so a handler for ignoring has to close the
  // dialog itself.
  return (
    <PanelFooter>
      <Button onClick={onIgnore ?? onClose}>{t(onIgnore ? 'ignore-this-version' : 'later')}</Button>
      {onStep && (
        <Button
          variant="primary"
          startContent={step.icon && <Icon icon={step.icon} width={18} animationTrigger="hover" />}
          onClick={onStep}
        >
          {t(step.label)}
        </Button>
      )}
    </PanelFooter>
  )
}
