import { makeObservable, observable, observableRef, runInAction } from 'mobx'
import type { DesktopDevice } from '../../contracts/agents/desktopDevice.ts'
import { isHarnessId } from '../../contracts/agents/harnesses.ts'
import type { EnvelopeBody } from '../../contracts/agents/relayEnvelope.ts'
import { agentBridge } from '../../platform/desktopShell.ts'
import { StorageState } from '../state/StorageState.ts'
import type { OpenConversation } from './OpenConversation.ts'
import { WritingAndSuggestions } from './WritingAndSuggestions.ts'

type SendToAgent = (body: EnvelopeBody) => Promise<unknown>

interface ConnectionUpdate {
  deviceId: string
  online: boolean
  /** What the computer offers. */
  runtimes?: readonly string[]
  /** What is chosen on the computer itself. */
  selectedRuntime?: string
  send?: SendToAgent
}

/** The desktop application answers by agents. Elsewhere people choose a computer first. */
function firstRuntime(stored = ''): string {
  if (!agentBridge()) return 'cloud'
  return ['codex', 'pi'].includes(stored) ? stored : 'deepseek'
}

/** Who answers: the service, or agents on a computer, this one or another. */
export abstract class RemoteAgents extends WritingAndSuggestions {
  /** "cloud" is the service. */
  readonly selectedAgentRuntime = new StorageState<string>({ key: 'selectedAgentRuntime', default: 'cloud' })
  remoteAgentDeviceId = ''
  remoteAgentOnline = false
  remoteAgentRuntimes: readonly string[] = []
  remoteAgentDevices: readonly Pick<DesktopDevice, 'id' | 'name' | 'platform'>[] = []
  readonly preferredRemoteAgentDeviceId = new StorageState<string>({
    key: 'preferredRemoteAgentDeviceId',
    default: '',
  })
  readonly showRemoteAgentControls = new StorageState<boolean>({
    key: 'showRemoteAgentControls',
    default: true,
  })
  remoteAgentSend: SendToAgent | undefined = undefined
  /** The user's own choice on this page, which no computer changes. */
  #hasChosen = false

  abstract readonly isAnswering: boolean
  abstract readonly conversation: OpenConversation | undefined

  constructor() {
    super()
    makeObservable(this, {
      remoteAgentDeviceId: observable,
      remoteAgentOnline: observable,
      remoteAgentRuntimes: observableRef,
      remoteAgentDevices: observableRef,
      remoteAgentSend: observableRef,
    })
    const runtime = firstRuntime(this.selectedAgentRuntime.value)
    if (runtime !== this.selectedAgentRuntime.value) this.selectedAgentRuntime.save(runtime)
  }

  setRemoteAgentDevices(devices: readonly Pick<DesktopDevice, 'id' | 'name' | 'platform'>[]) {
    this.remoteAgentDevices = devices
  }

  setRemoteAgentConnection({ deviceId, online, runtimes, selectedRuntime = '', send }: ConnectionUpdate) {
    runInAction(() => {
      this.remoteAgentDeviceId = deviceId
      this.remoteAgentOnline = online
      if (send) this.remoteAgentSend = send
      if (!runtimes) return
      this.remoteAgentRuntimes = runtimes
      if (!this.#mayChooseForUser) return
      if (this.conversation?.id) this.selectAgentOf(this.conversation)
      else this.#selectOffered(runtimes, online, selectedRuntime)
    })
  }

  /** A message that is being written must go where its writer expects. */
  get hasBegunQuestion(): boolean {
    return this.hasContent || this.referencesNotes.length > 0 || this.selectedAiTool !== null
  }

  get #mayChooseForUser(): boolean {
    return (
      !this.#hasChosen && this.showRemoteAgentControls.value && !this.hasBegunQuestion && !this.isAnswering
    )
  }

  #selectOffered(runtimes: readonly string[], online: boolean, selectedRuntime: string) {
    const offered = runtimes.filter(isHarnessId)
    const fallback = offered.find((runtime) => runtime === 'codex') ?? offered[0] ?? 'cloud'
    const current = this.selectedAgentRuntime.value
    const chosen = offered.find((runtime) => runtime === selectedRuntime)
    if (online && chosen) this.selectedAgentRuntime.save(chosen)
    else if (current === 'cloud' ? online : !runtimes.includes(current)) {
      this.selectedAgentRuntime.save(fallback)
    }
  }

  /** A stored conversation goes on with its agent, if that can be reached from here. */
  protected selectAgentOf({ agentRuntime, agentDeviceId }: OpenConversation) {
    const runtime = agentRuntime === 'quenzo' ? 'deepseek' : (agentRuntime ?? '')
    const isOnline = this.remoteAgentOnline && this.showRemoteAgentControls.value
    const isReachable = agentBridge() || (isOnline && agentDeviceId === this.remoteAgentDeviceId)
    if (isReachable && isHarnessId(runtime)) this.selectedAgentRuntime.save(runtime)
    else if (!agentBridge()) this.selectedAgentRuntime.save('cloud')
  }

  selectRemoteAgentDevice(id: string) {
    runInAction(() => {
      this.preferredRemoteAgentDeviceId.save(id)
      Object.assign(this, { remoteAgentDeviceId: id, remoteAgentOnline: false, remoteAgentRuntimes: [] })
      this.selectedAgentRuntime.save('cloud')
      this.syncInputCapabilities()
    })
    window.dispatchEvent(new Event('quenzo:agent-remote-device-changed'))
  }

  selectRemoteAgentRuntime(runtime: string) {
    const isOffered = this.remoteAgentRuntimes.length === 0 || this.remoteAgentRuntimes.includes(runtime)
    if (runtime !== 'cloud' && !isOffered) return
    this.#hasChosen = true
    this.selectedAgentRuntime.save(runtime)
    this.syncInputCapabilities(runtime === 'cloud' ? this.selectedChatModelOption : undefined)
    window.dispatchEvent(new Event('quenzo:agent-runtime-changed'))
  }

  /** The agent that the last user chose may answer with their account. */
  protected forgetAgent() {
    this.#hasChosen = false
    this.selectedAgentRuntime.save(firstRuntime())
  }

  setRemoteAgentControlsVisible(isVisible: boolean) {
    this.showRemoteAgentControls.save(isVisible)
    if (!isVisible) this.selectRemoteAgentRuntime('cloud')
  }
}
