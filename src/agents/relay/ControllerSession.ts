import type { EnvelopeBody, RelayFrame } from '../../contracts/agents/relayEnvelope.ts'
import { randomUuid } from '../../platform/randomUuid.ts'
import type { AgentHost } from '../../stores/ai/AgentHost.ts'
import { apiClient } from '../../transport/apiClient.ts'
import {
  handleRemoteAgentRelayError,
  isFollowingRemoteTurn,
  keepFromOthers,
  leaveRemoteTurns,
  receiveRemoteAgentEvent,
  resume,
} from '../runs/remoteRuns.ts'
import { AgentRelayClient } from './AgentRelayClient.ts'
import { getAgentRelayUrl } from './getAgentRelayUrl.ts'
import { keepConnecting } from './keepConnecting.ts'

/** Milliseconds before all computers are tried again. */
const roundPause = 5000

/** Milliseconds that the computer in use may be away before another one takes its place. */
const patience = 30_000

/** Connects a browser or phone to the user's computers. */
export class ControllerSession {
  readonly #host: AgentHost
  #client: AgentRelayClient | undefined
  /** Another page uses the computer: this one only hears what happens there. */
  #isObserver = false
  #connecting: Promise<void> | undefined
  #reconnecting: Promise<void> | undefined
  #isDisposed = false
  /** Computers that were offline in this round, and are skipped when choosing the next one. */
  readonly #skipped = new Set<string>()
  #nextRound: ReturnType<typeof setTimeout> | undefined
  #isRoundDue = false
  /** The computer that was online last, or for which a question was being written before a reload. */
  #used: string

  constructor(host: AgentHost) {
    this.#host = host
    this.#used = host.remoteAgentDeviceId
  }

  /** Connects or reconnects, for example after a change of the account or the selected computer. */
  async start() {
    this.#skipped.clear()
    await this.#connect().catch(() => {
      this.#showOffline()
      this.#connectAgain()
    })
  }

  /** Retries in the background: phones only notice a lost connection some time after waking up. */
  #connectAgain() {
    this.#reconnecting ??= keepConnecting(async () => {
      // Reconnect in hidden tabs too while a remote run is active, or its end is missed.
      const isNeeded = isFollowingRemoteTurn() || document.visibilityState === 'visible'
      if (isNeeded && !this.#isDisposed && !this.#client?.isOpen) await this.#connect()
    }).finally(() => {
      this.#reconnecting = undefined
    })
  }

  #showOffline() {
    this.#host.setRemoteAgentConnection({ deviceId: this.#host.remoteAgentDeviceId, online: false })
  }

  async #connect(): Promise<void> {
    this.#connecting ??= this.#open().finally(() => {
      this.#connecting = undefined
    })
    return this.#connecting
  }

  async #open() {
    const host = this.#host
    this.#client?.close()
    this.#client = undefined
    const devices = (await apiClient.desktopDevice.list.query()).filter(
      ({ remoteAccessEnabled, revokedAt }) => remoteAccessEnabled && !revokedAt,
    )
    host.setRemoteAgentDevices(devices.map(({ id, name, platform }) => ({ id, name, platform })))
    const preferred = devices.find(({ id }) => id === host.preferredRemoteAgentDeviceId.value)
    const untried = devices.filter(({ id }) => !this.#skipped.has(id))
    const device = preferred ?? untried.find(({ id }) => id === this.#used) ?? untried[0] ?? devices[0]
    if (!device || this.#isDisposed) {
      host.setRemoteAgentConnection({ deviceId: '', online: false, runtimes: [] })
      if (host.hasBegunQuestion && !this.#isDisposed) return keepFromOthers(host)
      return host.selectedAgentRuntime.save('cloud')
    }
    const deviceId = device.id
    const [sessionId, controllerId] = [randomUuid(), randomUuid()]
    const { ticket } = await apiClient.desktopDevice.controllerTicket.mutate({
      deviceId,
      sessionId,
      controllerId,
    })
    this.#isObserver = false
    const client: AgentRelayClient = new AgentRelayClient({
      url: getAgentRelayUrl(),
      ticket,
      sessionId,
      onMessage: (frame) => this.#receive(client, deviceId, frame, preferred === undefined),
      onClose: () => this.#closed(client),
    })
    this.#client = client
    await client.connect()
    if (this.#used && this.#used !== deviceId) {
      this.#used = ''
      if (host.hasBegunQuestion) keepFromOthers(host)
    }
    host.setRemoteAgentConnection({ deviceId, online: false, send: (body) => this.send(body) })
    client.send({
      kind: 'hello',
      payload: { role: 'controller', controllerId, appVersion: 'web', supportedProtocolVersions: [1] },
    })
    client.send(resume)
  }

  #closed(client: AgentRelayClient) {
    if (client !== this.#client || this.#isDisposed) return
    this.#client = undefined
    this.#showOffline()
    this.#connectAgain()
  }

  async #receive(client: AgentRelayClient, deviceId: string, frame: RelayFrame, mayMoveOn: boolean) {
    if (client !== this.#client) return
    const host = this.#host
    switch (frame.kind) {
      case 'relay.state':
        this.#isObserver = frame.controllerMode === 'observer'
        host.setRemoteAgentConnection({ deviceId, online: frame.deviceOnline })
        if (frame.deviceOnline) {
          this.#skipped.clear()
          clearTimeout(this.#nextRound)
          this.#used = deviceId
        } else if (mayMoveOn && host.remoteAgentDevices.length > 1) {
          if (this.#used === deviceId) this.#awaitReturn()
          else this.#moveOn(deviceId)
        }
        return
      case 'relay.error':
        if (frame.code === 'device_offline') host.setRemoteAgentConnection({ deviceId, online: false })
        handleRemoteAgentRelayError(host, frame.code, frame.message)
        return
      case 'hello': {
        if (frame.payload.role !== 'device') break
        const { runtimes, selectedRuntime } = frame.payload
        host.setRemoteAgentConnection({ deviceId, online: true, runtimes, selectedRuntime })
        break
      }
      case 'device.presence':
        host.setRemoteAgentConnection({ deviceId, online: frame.payload.state !== 'offline' })
        break
      case 'event.batch':
        for (const event of frame.payload.events)
          void receiveRemoteAgentEvent(host, event).catch(console.error)
        break
    }
    client.acknowledge(frame)
  }

  /** Computers lose their line for a moment, too. */
  #awaitReturn() {
    clearTimeout(this.#nextRound)
    this.#nextRound = setTimeout(() => this.#moveOn(this.#used), patience)
  }

  /** Tries the next computer, or all of them again after a pause: any may come online. */
  #moveOn(deviceId: string) {
    this.#skipped.add(deviceId)
    if (this.#skipped.size < this.#host.remoteAgentDevices.length) {
      void this.#connect().catch(() => this.#connectAgain())
      return
    }
    this.#skipped.clear()
    clearTimeout(this.#nextRound)
    this.#nextRound = setTimeout(() => this.#beginRound(), roundPause)
  }

  /** A hidden page waits until it is shown, when `resume` is called. */
  #beginRound() {
    if (this.#host.remoteAgentOnline) return
    this.#isRoundDue = document.visibilityState === 'hidden'
    if (!this.#isRoundDue) void this.#connect().catch(() => this.#connectAgain())
  }

  /** Sends a message to the computer. Reconnects first if necessary, which takes it over from other pages. */
  async send(body: EnvelopeBody) {
    if (!this.#client?.isOpen || this.#isObserver) await this.#connect()
    if (!this.#client?.isOpen) throw new Error('desktop relay is unavailable')
    this.#client.send(body)
  }

  /** Requests missed events. Called when the page becomes visible or another conversation is opened. */
  async resume() {
    if (this.#isDisposed) return
    if (this.#isRoundDue && !this.#host.remoteAgentOnline) return this.#beginRound()
    // Observers may ask, too.
    if (this.#client?.isOpen) this.#client.send(resume)
    else await this.send(resume).catch(() => this.#connectAgain())
  }

  dispose() {
    this.#isDisposed = true
    clearTimeout(this.#nextRound)
    this.#client?.close()
    leaveRemoteTurns()
    this.#host.setRemoteAgentConnection({ deviceId: '', online: false, runtimes: [], send: async () => {} })
  }
}
