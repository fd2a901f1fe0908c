import './desktop.css'
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import type { AgentBridge, AgentPermissionMode } from '../../../contracts/agents/desktopBridge.ts'
import { desktopShell } from '../../../platform/desktopShell.ts'
import { AiStore } from '../../../stores/ai/AiStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Button } from '../../../ui/controls/buttons/Button.tsx'
import { Switch } from '../../../ui/controls/fields/Switch.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { AgentIcon } from '../../models/AgentIcon.tsx'
import { useAgentSettings } from './useAgentSettings.ts'
import { withToast } from './withToast.ts'

/** The versions that the desktop application includes. */
const agentRuntimePackages = { deepseek: '0.1.2-rc.1', pi: '0.85.1' }

const codexDocumentation: string | undefined = import.meta.env.VITE_CODEX_DOCUMENTATION

const modes: readonly AgentPermissionMode[] = ['request_approval', 'risk_based', 'full_access']

/** Returns the translation keys of a permission mode, which differs between runtimes. */
function textsOfMode(mode: AgentPermissionMode, runtime: string): [title: string, description: string] {
  if (mode === 'full_access') return ['agent-permission-full', 'agent-permission-full-description']
  const isRequest = mode === 'request_approval'
  if (runtime === 'deepseek') {
    const key = isRequest ? 'harness-read-only' : 'harness-workspace-write'
    return [key, `${key}-description`]
  }
  const key = isRequest ? 'permission-request' : 'permission-risk'
  return [`agent-${key}`, `${runtime === 'pi' ? 'pi' : 'agent'}-${key}-description`]
}

/** The settings for agents on this computer: runtime, permissions and remote access. */
export const AgentSettings = observer(function AgentSettings({ bridge }: { bridge: AgentBridge }) {
  const { t } = useTranslation()
  const store = RootStore.Get(AiStore)
  const { status, config, isReachable, loadError, setMode, chooseFolder, toggleRemoteAccess } =
    useAgentSettings(bridge)
  const runtime = store.selectedAgentRuntime.value
  const openExternal = desktopShell()?.openExternal
  const isBusy = store.isAnswering
  const isCodexReady = status?.available === true && status.compatible

  function select(next: string) {
    store.selectedAgentRuntime.save(next)
    store.beginConversation()
    window.dispatchEvent(new Event('quenzo:agent-runtime-changed'))
  }

  function codexText() {
    if (!status) return t('checking')
    if (!isCodexReady) return t('codex-unavailable')
    return withVersion(t('codex-installed-locally'), status.version?.replace(/^codex-cli\s+/i, ''))
  }

  const engine = (id: string, title: string, text: ReactNode, badge?: string) => (
    <Card
      isChosen={runtime === id}
      disabled={isBusy || (id === 'codex' && !isCodexReady && !(status && codexDocumentation))}
      onClick={() => {
        if (id !== 'codex' || isCodexReady) select(id)
        else if (codexDocumentation) void withToast(async () => openExternal?.(codexDocumentation))
      }}
      title={
        <>
          <AgentIcon runtime={id} />
          {title}
          {badge && <small>{badge}</small>}
        </>
      }
      text={text}
    />
  )

  return (
    <section className="agent-settings">
      <h2>{t('desktop-ai-engine')}</h2>
      <p>{t('desktop-ai-engine-description')}</p>
      <div className="agent-settings-cards">
        {engine('deepseek', t('deepseek-harness'), withVersion(t('built-in'), agentRuntimePackages.deepseek))}
        {engine('pi', 'Pi Agent', withVersion(t('built-in'), agentRuntimePackages.pi))}
        {engine(
          'codex',
          'Codex',
          codexText(),
          t(isCodexReady ? 'codex-ready' : status ? 'codex-setup' : 'checking'),
        )}
      </div>
      {status?.error && <p className="text-danger">{status.error}</p>}
      {loadError && <p className="text-danger">{loadError}</p>}

      <h3>{t('local-agent-permissions')}</h3>
      <div className="agent-settings-cards">
        {modes.map((mode) => {
          const [title, text] = textsOfMode(mode, runtime)
          return (
            <Card
              key={mode}
              isChosen={config.permissionMode === mode}
              disabled={isBusy}
              onClick={() => void setMode(mode)}
              title={t(title)}
              text={t(text)}
            />
          )
        })}
      </div>

      <div className="agent-settings-row">
        <div>
          <h3>{t('agent-workspace')}</h3>
          <p>
            {config.workspaceRoot ? (
              <bdi dir="ltr">{config.workspaceRoot}</bdi>
            ) : (
              t('agent-workspace-default')
            )}
          </p>
        </div>
        <Button disabled={isBusy} onClick={() => void chooseFolder()}>
          {t('choose-folder')}
        </Button>
      </div>
      <Switch
        label={t('agent-remote-access')}
        hint={t('agent-remote-access-description')}
        isOn={isReachable === true}
        disabled={isReachable === undefined}
        onChange={() => void toggleRemoteAccess()}
      />
    </section>
  )
})

const withVersion = (text: string, version: string | undefined) =>
  version ? (
    <>
      {text} · <bdi>{version}</bdi>
    </>
  ) : (
    text
  )

interface CardProps {
  isChosen: boolean
  disabled: boolean
  onClick: () => void
  title: ReactNode
  text: ReactNode
}

const Card = ({ isChosen, disabled, onClick, title, text }: CardProps) => (
  <button type="button" aria-pressed={isChosen} disabled={disabled} onClick={onClick}>
    <strong>
      {title}
      {isChosen && <Icon icon="tabler:check" width={16} />}
    </strong>
    <span>{text}</span>
  </button>
)
