import './manage.css'
import { useState } from 'react'
import type {
  InstallationSummary,
  InstallationUsage,
  UninstallMode,
} from '../../contracts/apps/marketplace/installation.ts'
import type { MarketplaceAppDetail } from '../../contracts/apps/marketplace/marketplace.ts'
import { createUnloadSwitch } from '../../platform/askBeforeUnload.ts'
import { downloadByLink } from '../../stores/files/openOrDownload.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { whenOverlaysIdle } from '../../ui/controls/back/OverlayBackManager.ts'
import { AsyncButton, Button } from '../../ui/controls/buttons/Button.tsx'
import { Switch } from '../../ui/controls/fields/Switch.tsx'
import { BackAwareModal } from '../../ui/controls/panels/Modal.tsx'
import { PanelBody, PanelFooter, PanelHeader } from '../../ui/controls/panels/Panel.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { askToConfirm } from '../../ui/overlays/dialogs/askToConfirm.tsx'
import { usePurgeAppData, useSetAppEnabled, useUninstallApp } from '../installationMutations.ts'
import { useInstallationUsage } from '../marketplaceQueries.ts'
import { MarketplaceAppIcon } from '../widgets/MarketplaceAppIcon.tsx'
import { MarketplaceIcon } from '../widgets/MarketplaceIcon.tsx'
import { saveExportFile } from './saveExportFile.ts'
import { awaitExport, forgetExport } from './useAwaitedExport.ts'

interface ManageDialogProps {
  detail: MarketplaceAppDetail
  installation?: InstallationSummary
  isOpen: boolean
  onClose: () => void
}

/** Enables or disables an App, shows its storage use, and uninstalls it. */
export function ManageDialog({ detail, installation: known, isOpen, onClose }: ManageDialogProps) {
  const { t } = useTranslation()
  // If the response with the exported data was lost, the App is already uninstalled. Keep it, so that users can retry.
  const [leaving, setLeaving] = useState<InstallationSummary>()
  const installation = known ?? leaving
  // In this component, so that it survives closing the dialog.
  const [mode, setMode] = useState<UninstallMode>('retain')
  const usage = useInstallationUsage(installation?.installationId, isOpen)
  const { appId, name, media, version, isWithdrawn } = detail
  const isUninstalled = installation?.state === 'UNINSTALLED'
  return (
    <BackAwareModal isOpen={isOpen} onOpenChange={(next) => !next && onClose()} size="lg">
      <PanelHeader className="manage-header">
        <MarketplaceAppIcon appId={appId} iconUrl={media?.iconUrl} size={44} />
        <span>
          {t('marketplace-manage-app', { name })}
          <small>v{installation?.activeVersion ?? version}</small>
        </span>
      </PanelHeader>
      <PanelBody className="manage-body">
        {installation && (
          <>
            {isUninstalled ? (
              <RetainedNotice isWithdrawn={isWithdrawn} />
            ) : (
              <EnabledRow installation={installation} />
            )}
            <h3>{t('marketplace-data-usage')}</h3>
            {usage.data && <UsageTiles usage={usage.data} />}
            {isUninstalled && !isWithdrawn ? (
              <ClearData installationId={installation.installationId} onDone={onClose} />
            ) : (
              <Uninstall
                appId={appId}
                installationId={installation.installationId}
                isUninstalled={isUninstalled}
                mode={isUninstalled && mode === 'retain' ? 'export-delete' : mode}
                onModeChange={setMode}
                onStart={() => setLeaving(installation)}
                onDone={() => {
                  setLeaving(undefined)
                  onClose()
                }}
              />
            )}
          </>
        )}
      </PanelBody>
      <PanelFooter>
        <Button onClick={onClose}>{t('close')}</Button>
      </PanelFooter>
    </BackAwareModal>
  )
}

function RetainedNotice({ isWithdrawn }: { isWithdrawn?: boolean }) {
  const { t } = useTranslation()
  return (
    <p className="manage-row">
      <Icon icon="archive" width={20} />
      <span>
        <b>{t('marketplace-status-uninstalled')}</b>
        <small>{t(isWithdrawn ? 'app-is-withdrawn' : 'marketplace-manage-retained-data')}</small>
      </span>
    </p>
  )
}

/** States set by the service, which users can't change. */
const fixedStates: readonly InstallationSummary['state'][] = ['FUSED', 'SUSPENDED', 'REVOKED']

function EnabledRow({ installation: { installationId, state } }: { installation: InstallationSummary }) {
  const { t } = useTranslation()
  const { mutate, isPending } = useSetAppEnabled()
  return (
    <div className="manage-row">
      <MarketplaceIcon name="power" width={20} />
      <Switch
        label={t('marketplace-enabled')}
        hint={t(`marketplace-status-${state.toLowerCase()}`)}
        isOn={state === 'ENABLED'}
        disabled={fixedStates.includes(state)}
        isLoading={isPending}
        onChange={(enabled) => mutate({ installationId, enabled })}
      />
    </div>
  )
}

function UsageTiles({ usage }: { usage: InstallationUsage }) {
  const { t } = useTranslation()
  const { formatBytes } = RootStore.Get(ToastPlugin)
  const tiles = [
    { icon: 'database', label: 'marketplace-entities', value: usage.entityCount },
    { icon: 'document', label: 'marketplace-assets', value: usage.assetCount },
    { icon: 'trash', label: 'marketplace-trash-items', value: usage.trashedEntityCount },
    { icon: 'archive', label: 'marketplace-total-size', value: formatBytes(Number(usage.totalBytes)) },
  ]
  return (
    <dl className="usage-tiles">
      {tiles.map(({ icon, label, value }) => (
        <div key={label}>
          <Icon icon={icon} width={18} />
          <dt>{t(label)}</dt>
          <dd>{value}</dd>
        </div>
      ))}
    </dl>
  )
}

const askToDelete = (action: string) =>
  askToConfirm({ title: action, content: translations.t('cannot-be-undone'), action })

function ClearData({ installationId, onDone }: { installationId: string; onDone: () => void }) {
  const { t } = useTranslation()
  const { mutate, isPending } = usePurgeAppData()
  async function clear() {
    if (await askToDelete(t('marketplace-clear-data'))) mutate({ installationId }, { onSuccess })
  }
  function onSuccess() {
    // Closes the dialog.
    onDone()
    RootStore.Get(ToastPlugin).success(t('marketplace-data-cleared'))
  }
  return (
    <section className="manage-danger">
      <Icon icon="warning" width={20} />
      <h3>{t('marketplace-clear-data')}</h3>
      <p>{t('marketplace-uninstall-delete')}</p>
      <AsyncButton variant="danger" isLoading={isPending} onClick={() => void clear()}>
        {t('marketplace-clear-data')}
      </AsyncButton>
    </section>
  )
}

/** Warns before closing the page during an export: the response holds the only copy of the data. */
const askBeforeUnload = createUnloadSwitch()

const deletions: readonly UninstallMode[] = ['delete', 'export-delete']
const modes: readonly UninstallMode[] = ['retain', ...deletions]

interface UninstallProps {
  appId: string
  installationId: string
  /** Only its data is left. */
  isUninstalled: boolean
  mode: UninstallMode
  onModeChange: (mode: UninstallMode) => void
  onStart: () => void
  onDone: () => void
}

function Uninstall(props: UninstallProps) {
  const { appId, installationId, isUninstalled, mode, onModeChange, onStart, onDone } = props
  const { t } = useTranslation()
  const label = t(isUninstalled ? 'marketplace-clear-data' : 'marketplace-uninstall')
  const { mutateAsync, isPending } = useUninstallApp()

  async function uninstall() {
    if (mode === 'delete' && !(await askToDelete(label))) return
    onStart()
    askBeforeUnload(mode === 'export-delete')
    if (mode === 'export-delete') awaitExport(appId, installationId)
    else forgetExport(appId)
    // Awaited, as callbacks of `mutate` don't run after an unmount, and the service has already deleted the data.
    const answer = await mutateAsync({ installationId, mode }).catch(() => undefined)
    askBeforeUnload(false)
    if (!answer) return
    if (answer.export !== undefined) {
      saveExportFile(answer.export, appId)
      // A longer file is still on its way, and its download may break.
      forgetExport(appId)
    }
    onDone()
    RootStore.Get(ToastPlugin).success(
      t(isUninstalled ? 'marketplace-data-cleared' : 'marketplace-uninstalled'),
    )
    if (!answer.exportFile) return
    // The closing dialog goes back in the history, which would end a download that has just begun.
    await whenOverlaysIdle()
    downloadByLink(answer.exportFile)
  }

  return (
    <section className="manage-danger">
      <h3>{label}</h3>
      <fieldset disabled={isPending} aria-label={label}>
        {(isUninstalled ? deletions : modes).map((option) => (
          <label key={option}>
            <input
              type="radio"
              name="uninstall-mode"
              checked={mode === option}
              onChange={() => onModeChange(option)}
            />
            {t(`marketplace-uninstall-${option}`)}
          </label>
        ))}
      </fieldset>
      <AsyncButton variant="danger" isLoading={isPending} onClick={() => void uninstall()}>
        {label}
      </AsyncButton>
    </section>
  )
}
