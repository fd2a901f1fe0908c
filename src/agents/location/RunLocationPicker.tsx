import './location.css'
import { observer } from 'mobx-react-lite'
import { getHarness, isHarnessId } from '../../contracts/agents/harnesses.ts'
import { isDesktopApp } from '../../platform/desktopShell.ts'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuGroup,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '../../ui/controls/menus/DropdownMenu.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'

const platformNames = new Map([
  ['darwin', 'macOS'],
  ['win32', 'Windows'],
  ['linux', 'Linux'],
])

const platformDisplayName = (platform: string) => platformNames.get(platform) ?? platform

interface RunLocationPickerProps {
  variant?: 'desktop' | 'mobile'
}

/** Chooses where the next question runs. Hidden unless a computer is online. */
export const RunLocationPicker = observer(function RunLocationPicker({
  variant = 'desktop',
}: RunLocationPickerProps) {
  const { t } = useTranslation()
  const store = RootStore.Get(AiStore)
  const device = store.remoteAgentDevices.find(({ id }) => id === store.remoteAgentDeviceId)
  if (isDesktopApp() || !store.showRemoteAgentControls.value || !device || !store.remoteAgentOnline)
    return null
  const runtimes = store.remoteAgentRuntimes.filter(isHarnessId)

  function hide() {
    store.setRemoteAgentControlsVisible(false)
    RootStore.Get(ToastPlugin).success(t('agent-remote-controls-hidden'))
  }

  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        className="run-location"
        data-variant={variant}
        aria-label={`${t('agent-run-location')}: ${device.name}`}
      >
        {variant === 'mobile' && <Icon icon="tabler:device-desktop" width={20} />}
        <span className="run-location-dot" />
        {(variant === 'desktop' || store.remoteAgentDevices.length > 1) && (
          <span className="truncate">{device.name}</span>
        )}
      </DropdownMenuTrigger>
      <DropdownMenuContent side="top" align="start" sideOffset={8} className="run-location-menu">
        <DropdownMenuRadioGroup
          value={store.selectedAgentRuntime.value}
          onValueChange={(runtime: string) => store.selectRemoteAgentRuntime(runtime)}
        >
          <DropdownMenuGroup>
            <DropdownMenuLabel>{t('agent-run-location')}</DropdownMenuLabel>
            <DropdownMenuRadioItem value="cloud" closeOnClick>
              <Icon icon="tabler:cloud" width={18} />
              {t('agent-cloud-ai')}
            </DropdownMenuRadioItem>
          </DropdownMenuGroup>
          {runtimes.length > 0 && (
            <>
              <DropdownMenuSeparator />
              <DropdownMenuGroup>
                <DropdownMenuLabel>
                  <bdi>{device.name}</bdi> · {platformDisplayName(device.platform)}
                </DropdownMenuLabel>
                {runtimes.map((runtime) => (
                  <DropdownMenuRadioItem key={runtime} value={runtime} closeOnClick>
                    {getHarness(runtime)?.displayName}
                  </DropdownMenuRadioItem>
                ))}
              </DropdownMenuGroup>
            </>
          )}
        </DropdownMenuRadioGroup>
        <DropdownMenuSeparator />
        <DropdownMenuItem onClick={hide}>
          <Icon icon="tabler:x" width={18} />
          {t('agent-hide-remote-controls')}
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
})
