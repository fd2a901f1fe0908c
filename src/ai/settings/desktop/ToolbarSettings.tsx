import './toolbarSettings.css'
import { observer } from 'mobx-react-lite'
import type { AgentBridge } from '../../../contracts/agents/desktopBridge.ts'
import type { SelectionToolbarSettings } from '../../../contracts/settings/desktopSettings.ts'
import { agentBridge } from '../../../platform/desktopShell.ts'
import { userSettings } from '../../../stores/user/userSettings.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Button } from '../../../ui/controls/buttons/Button.tsx'
import { IconButton } from '../../../ui/controls/buttons/IconButton.tsx'
import { Switch } from '../../../ui/controls/fields/Switch.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { SettingsCard } from '../../../ui/settings/SettingsCard.tsx'
import { SettingsRow } from '../../../ui/settings/SettingsRow.tsx'
import { SettingsSection } from '../../../ui/settings/SettingsSection.tsx'
import { moveRow } from '../../../ui/sortable/rowOrder.ts'
import { SortableRows } from '../../../ui/sortable/SortableRows.tsx'
import { shownToolbarItems, type ToolbarItem, toolbarItem } from '../../selectionToolbar/toolbarItems.ts'
import { useAppIcons } from './useAppIcons.ts'
import { useToolbarSettings } from './useToolbarSettings.ts'

/** The settings of the selection toolbar. Only shown in the desktop application. */
export const ToolbarSettings = observer(function ToolbarSettings() {
  const bridge = agentBridge()
  // Wait for the stored settings, which an early change would overwrite.
  const hasLoaded = userSettings.value !== null
  return bridge && hasLoaded && <Settings bridge={bridge} />
})

const Settings = observer(function Settings({ bridge }: { bridge: AgentBridge }) {
  const { t } = useTranslation()
  const { settings, isPermitted, change, checkPermission, openSystemSettings, pickApps } =
    useToolbarSettings(bridge)
  const { order, features, disabledApps } = settings

  function rowOf({ key, label, icon }: ToolbarItem) {
    const isOn = features[key] !== false
    const toggle = () => void change({ features: { ...features, [key]: !isOn } })
    return {
      key,
      label: t(label),
      icon: <Icon icon={icon} width={20} />,
      content: (
        <div className="sortable-switch">
          <Icon icon={icon} width={20} />
          <Switch label={t(label)} isOn={isOn} onChange={toggle} />
        </div>
      ),
    }
  }

  return (
    <SettingsCard icon="tabler:keyboard" title={t('hotkeys')}>
      <div>
        <ToolbarPreview settings={settings} />
        <div className="settings-rows">
          <SettingsRow
            rightContent={
              <Switch
                label={t('show-toolbar-on-text-selection')}
                hint={t('show-toolbar-on-text-selection-description')}
                isOn={settings.enabled}
                onChange={(enabled) => void change({ enabled })}
              />
            }
          />
          {settings.enabled && !isPermitted && (
            <div className="toolbar-permission" role="alert">
              <Icon icon="tabler:alert-triangle" width={20} />
              <p>{t('accessibility-permission-not-active')}</p>
              <Button size="sm" onClick={() => void openSystemSettings()}>
                {t('open-system-settings')}
              </Button>
              <Button size="sm" onClick={() => void checkPermission()}>
                {t('recheck-permission')}
              </Button>
            </div>
          )}
        </div>
      </div>
      <SettingsSection title={t('toolbar-items')}>
        <SortableRows
          rows={order.flatMap((key) => toolbarItem(key) ?? []).map(rowOf)}
          onMove={(keys, move) => void change({ order: moveRow(keys, move) })}
        />
      </SettingsSection>
      <SettingsSection
        title={t('apps-with-feature-disabled')}
        description={t('apps-with-feature-disabled-description')}
      >
        <DisabledApps
          bridge={bridge}
          apps={disabledApps}
          onRemove={(bundleId) =>
            void change({ disabledApps: disabledApps.filter((app) => app.bundleId !== bundleId) })
          }
        />
        <SettingsRow
          rightContent={
            <Button size="sm" onClick={() => void pickApps()}>
              {t('add-app')}
            </Button>
          }
        />
      </SettingsSection>
    </SettingsCard>
  )
})

const ToolbarPreview = ({ settings }: { settings: SelectionToolbarSettings }) => {
  const { t } = useTranslation()
  return (
    <div className="toolbar-preview" aria-hidden="true">
      <div className="dark">
        <img src="/logo.png" alt="" width={24} height={24} />
        <hr />
        {shownToolbarItems(settings).map(({ key, label, icon }) => (
          <span key={key}>
            <Icon icon={icon} width={18} />
            {t(label)}
          </span>
        ))}
        <Icon icon="tabler:dots-vertical" width={18} className="rotate-90" />
      </div>
    </div>
  )
}

interface DisabledAppsProps {
  bridge: AgentBridge
  apps: SelectionToolbarSettings['disabledApps']
  onRemove: (bundleId: string) => void
}

function DisabledApps({ bridge, apps, onRemove }: DisabledAppsProps) {
  const { t } = useTranslation()
  const icons = useAppIcons(bridge, apps)
  return apps.map(({ bundleId, name, icon = icons[bundleId] }) => (
    <div key={bundleId} className="toolbar-app">
      {icon ? <img src={icon} alt="" width={28} height={28} /> : <Icon icon="tabler:app-window" width={28} />}
      <p>
        {name}
        <small>{bundleId}</small>
      </p>
      <IconButton
        icon="tabler:x"
        tooltip="remove"
        aria-label={t('remove-app', { name })}
        containerSize={32}
        onClick={() => onRemove(bundleId)}
      />
    </div>
  ))
}
