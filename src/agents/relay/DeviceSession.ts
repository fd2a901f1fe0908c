import type { AgentBridge, SignedChallenge } from '../../contracts/agents/desktopBridge.ts'
import { type HarnessId, isHarnessId } from '../../contracts/agents/harnesses.ts'
import type { EnvelopeBody, RelayFrame } from '../../contracts/agents/relayEnvelope.ts'
import { randomUuid } from '../../platform/randomUuid.ts'
import type { AgentHost } from '../../stores/ai/AgentHost.ts'
import { isAiOn } from '../../stores/user/userSettings.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { appendAgentEvents } from '../runs/appendAgentEvents.ts'
import { HarnessSessions } from '../runs/HarnessSessions.ts'
import { readRemoteAccess } from '../runs/remoteAccess.ts'
import { AgentRelayClient } from './AgentRelayClient.ts'
import { getAgentRelayUrl } from './getAgentRelayUrl.ts'
import { keepConnecting } from './keepConnecting.ts'
import { failureOf, ServedTurn, type TurnStart } from './ServedTurn.ts'

/** Interval of the presence messages. Without them, a lost connection would go unnoticed. */
const presenceMs = 60_000

interface Device {
  id: string
  runtimes: HarnessId[]
  signed: SignedChallenge
}

/** Runs the turns that the user's other devices start on this computer. */
export class DeviceSession {
  readonly #host: AgentHost
  readonly #bridge: AgentBridge
  readonly #harness = new HarnessSessions()
  readonly #turns = new Map<string, ServedTurn>()
  /** Turns that are starting and were not cancelled. Starting an agent takes seconds. */
  readonly #wanted = new Set<string>()
  #client: AgentRelayClient | undefined
  #device: Device | undefined
  #generation = 0
  readonly #reporting = setInterval(() => this.#reportPresence(), presenceMs)

  constructor(host: AgentHost, bridge: AgentBridge) {
    this.#host = host
    this.#bridge = bridge
  }

  /** Connects or reconnects, for example after a change of the account or of remote access. */
  async start() {
    const generation = ++this.#generation
    this.#client?.close()
    this.#client = undefined
    await keepConnecting(async () => {
      if (generation === this.#generation) await this.#connect(generation)
    })
  }

  async #connect(generation: number) {
    const isOver = () => generation !== this.#generation
    const { id, isReachable } = await readRemoteAccess()
    if (!isReachable || isOver()) return
    const { compatible } = await this.#bridge.getAgentStatus()
    const sessionId = randomUuid()
    const { challenge } = await apiClient.desktopDevice.relayChallenge.mutate({ deviceId: id })
    const signed = await this.#bridge.signAgentChallenge(challenge)
    const { signature } = signed
    const proof = { deviceId: id, sessionId, challenge, signature }
    const { ticket } = await apiClient.desktopDevice.deviceTicket.mutate(proof)
    if (isOver()) return
    const client: AgentRelayClient = new AgentRelayClient({
      url: getAgentRelayUrl(),
      ticket,
      sessionId,
      enforceTicketExpiry: false,
      onMessage: (frame) => this.#receive(client, frame),
      onClose: () => this.#closed(client),
    })
    await client.connect()
    if (isOver()) return client.close()
    this.#device = { id, signed, runtimes: compatible ? ['deepseek', 'pi', 'codex'] : ['deepseek', 'pi'] }
    this.#client = client
    this.announce()
  }

  /** Cancels all turns: without a connection, the user could neither see nor stop them. */
  #closed(client: AgentRelayClient) {
    this.#wanted.clear()
    for (const turn of this.#turns.values()) turn.cancel().catch(() => {})
    if (client === this.#client) void this.start()
  }

  /** Sends this computer's available runtimes. */
  announce() {
    if (!this.#device) return
    const { id: deviceId, runtimes, signed } = this.#device
    const chosen = this.#host.selectedAgentRuntime.value
    const selectedRuntime =
      runtimes.find((runtime) => runtime === chosen) ??
      runtimes.find((runtime) => runtime === 'codex') ??
      runtimes[0]
    const { appVersion, capabilities } = signed
    const offer = { deviceId, appVersion, supportedProtocolVersions: [1], runtimes, selectedRuntime }
    this.#send({ kind: 'hello', payload: { role: 'device', ...offer, capabilities } })
    this.#reportPresence()
  }

  #reportPresence() {
    if (!this.#device) return
    const activeTurns = this.#turns.size
    const state = activeTurns > 0 ? 'busy' : 'online'
    this.#send({ kind: 'device.presence', payload: { deviceId: this.#device.id, state, activeTurns } })
  }

  #send(body: EnvelopeBody) {
    if (!this.#client?.isOpen) return
    try {
      this.#client.send(body)
    } catch (error) {
      console.warn('Not sent to the relay:', error)
    }
  }

  async #receive(client: AgentRelayClient, frame: RelayFrame) {
    switch (frame.kind) {
      case 'relay.state':
        this.announce()
        break
      case 'turn.start':
        void this.#serve(frame)
        break
      case 'turn.cancel':
        this.#wanted.delete(frame.turnId)
        await this.#turns.get(frame.turnId)?.cancel()
        break
      case 'approval.resolve':
        await this.#turns.get(frame.turnId)?.resolve(frame.payload)
        break
    }
    client.acknowledge(frame)
  }

  async #serve(start: TurnStart) {
    const { turnId } = start
    try {
      if (this.#turns.has(turnId)) throw new Error('Turn is already running')
      this.#wanted.add(turnId)
      const turn = await this.#prepare(start)
      if (!this.#wanted.delete(turnId)) return await turn.abandon()
      this.#turns.set(turnId, turn)
      this.announce()
      await turn.run()
    } catch (error) {
      const event = failureOf(start, 'runtime_unavailable', error)
      await appendAgentEvents(turnId, [event]).catch(() => {})
      const { conversationId, executorEpoch } = start
      const payload = { events: [event] }
      this.#send({ kind: 'event.batch', conversationId, turnId, executorEpoch, payload })
      return
    }
    this.#turns.delete(turnId)
    this.announce()
  }

  async #prepare(start: TurnStart): Promise<ServedTurn> {
    if (!isAiOn()) throw new Error('AI is switched off')
    const [bridge, device] = [this.#bridge, this.#device]
    const { runtime } = start.payload
    if (!isHarnessId(runtime) || !device) throw new Error('Harness is unavailable')
    const { workspaceRoot } = await bridge.getAgentConfig()
    if (!workspaceRoot) throw new Error('No local workspace is selected')
    const request = { runtime, conversationId: start.conversationId, deviceId: device.id }
    const { sessionId } = await this.#harness.create(bridge, request, workspaceRoot)
    return new ServedTurn({ bridge, start, runtime, sessionId, send: (body) => this.#send(body) })
  }

  dispose() {
    this.#generation++
    clearInterval(this.#reporting)
    this.#client?.close()
    this.#client = undefined
    void this.#harness.signOut(this.#bridge)
  }
}
