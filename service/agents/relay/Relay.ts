import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { type WebSocket, WebSocketServer } from 'ws'
import {
  type EnvelopeBody,
  mostFrameBytes,
  parseAgentRelayFrame,
  type RelayEnvelope,
  type RelayFrame,
} from '../../../src/contracts/agents/relayEnvelope.ts'
import type { Database } from '../../database/openDatabase.ts'
import { logError } from '../../http/logError.ts'
import { isSignedIn } from '../../tokens/isSignedIn.ts'
import { Challenges } from '../Challenges.ts'
import { type AgentTurn, executorEpoch, findTurn, markStarted } from '../turns.ts'
import { type BatchedEvent, RelayPeer } from './RelayPeer.ts'
import { type RelayClaims, RelayTickets } from './RelayTickets.ts'
import { readResumedEvents } from './readResumedEvents.ts'

const protocol = 'quenzo-agent-v1'
const pingMs = 30_000

type TurnEnvelope = Extract<RelayEnvelope, { turnId: string }>
type Command = Exclude<TurnEnvelope, { kind: 'event.batch' }>

/** Since when a computer is connected, or is not. */
interface Presence {
  isOnline: boolean
  since: number
}

/**
 * Connects people's computers with their other devices, the controllers. It queues nothing: what a controller misses, it
 * asks for with `resume`.
 */
export class Relay {
  readonly challenges = new Challenges()
  readonly tickets: RelayTickets
  readonly #database: Database
  readonly #sockets = new WebSocketServer({
    noServer: true,
    maxPayload: mostFrameBytes,
    handleProtocols: () => protocol,
  })
  readonly #peers = new Set<RelayPeer>()
  readonly #presences = new Map<string, Presence>()
  readonly #startedAt = Date.now()
  readonly #pinging = setInterval(() => {
    for (const peer of this.#peers) this.#ping(peer).catch(logError)
  }, pingMs).unref()

  constructor(database: Database, key: Buffer) {
    this.#database = database
    this.tickets = new RelayTickets(key)
  }

  /** Takes over a connection that asks for "/connect", if its ticket is valid. */
  async accept(request: IncomingMessage, socket: Duplex, head: Buffer) {
    // A connection that breaks now would otherwise end the service.
    socket.on('error', () => socket.destroy())
    const claims = await this.#readClaims(request)
    if (!claims) {
      // A client that doesn't close its side would keep the connection for ever.
      const close = () => socket.destroy()
      return socket.end('HTTP/1.1 401 Unauthorized\r\nConnection: close\r\n\r\n', close)
    }
    this.#sockets.handleUpgrade(request, socket, head, (opened) => this.#join(opened, claims))
  }

  async #readClaims({ url = '', headers }: IncomingMessage): Promise<RelayClaims | undefined> {
    const protocols = (headers['sec-websocket-protocol'] ?? '').split(',').map((name) => name.trim())
    const ticket = protocols.find((name) => name.startsWith('ticket.'))?.slice('ticket.'.length)
    if (url.split('?')[0] !== '/connect' || !protocols.includes(protocol) || !ticket) return undefined
    const claims = this.tickets.read(ticket)
    return claims && (await this.#mayConnect(claims)) ? claims : undefined
  }

  /** Whether the sign-in that asked for the ticket goes on, and the computer may still be reached. */
  async #mayConnect({ userId, signInId, deviceId }: RelayClaims): Promise<boolean> {
    if (!(await isSignedIn(this.#database, userId, signInId))) return false
    const device = await this.#database
      .selectFrom('desktopDevice')
      .select('id')
      .where('ownerId', '=', userId)
      .where('id', '=', deviceId)
      .where('remoteAccessEnabled', '=', 1)
      .where('revokedAt', 'is', null)
      .executeTakeFirst()
    return device !== undefined
  }

  #join(socket: WebSocket, claims: RelayClaims) {
    const peer = new RelayPeer(socket, claims)
    const { role, deviceId } = claims
    this.#peers.add(peer)
    if (role === 'device') this.#setPresence(deviceId, true)
    else {
      const device = this.#deviceOf(deviceId)
      peer.sendState(device !== undefined)
      // It then announces itself, and the newcomer learns what it offers.
      device?.sendState(true)
    }

    // One after the other, or a short event would overtake a long one.
    let handled = Promise.resolve()
    socket.on('message', (data, isBinary) => {
      if (isBinary) return peer.close(1003, 'binary relay frames are not supported')
      handled = handled.then(() => this.#receive(peer, String(data)))
    })
    // Closes by itself.
    socket.on('error', () => {})
    socket.on('close', () => this.#leave(peer))
  }

  #leave(peer: RelayPeer) {
    const { deviceId } = peer.claims
    const isServing = peer === this.#deviceOf(deviceId)
    this.#peers.delete(peer)
    if (isServing) this.#setPresence(deviceId, this.#deviceOf(deviceId) !== undefined)
  }

  #setPresence(deviceId: string, isOnline: boolean) {
    this.#presences.set(deviceId, { isOnline, since: Date.now() })
    for (const peer of this.#peers) if (peer.claims.deviceId === deviceId) peer.sendState(isOnline)
  }

  presenceOf(deviceId: string): Presence {
    return this.#presences.get(deviceId) ?? { isOnline: false, since: this.#startedAt }
  }

  /** A copied installation has the same key. Closed, it would connect again, and they would end each other's runs for ever. */
  #devicesOf(deviceId: string): RelayPeer[] {
    return [...this.#peers].filter(({ claims }) => claims.role === 'device' && claims.deviceId === deviceId)
  }

  /** The last one to connect serves. The one before it takes its place when it leaves. */
  #deviceOf(deviceId: string): RelayPeer | undefined {
    return this.#devicesOf(deviceId).at(-1)
  }

  async #receive(peer: RelayPeer, text: string) {
    let frame: RelayFrame
    try {
      frame = parseAgentRelayFrame(text)
    } catch {
      return peer.close(1007, 'invalid relay frame')
    }
    if (frame.kind === 'relay.error' || frame.kind === 'relay.state') return
    peer.received(frame)
    try {
      if (!(await this.#mayConnect(peer.claims))) {
        peer.sendError('permission_denied', 'This computer can no longer be reached from here.')
        return peer.close(4003, 'relay authorization expired')
      }
      if (peer.claims.role === 'device') await this.#fromDevice(peer, frame)
      else await this.#fromController(peer, frame)
    } catch (error) {
      fail(peer, error)
    }
  }

  async #fromDevice(device: RelayPeer, envelope: RelayEnvelope) {
    const { userId, deviceId } = device.claims
    if (envelope.kind === 'event.batch') {
      const turn = await this.#turnOf(userId, envelope)
      if (turn?.isRemote && turn.deviceId === deviceId) await this.publish(userId, envelope.payload.events)
      return
    }
    const isAnnouncement =
      (envelope.kind === 'hello' && envelope.payload.role === 'device') || envelope.kind === 'device.presence'
    if (!isAnnouncement || device !== this.#deviceOf(deviceId)) return
    for (const peer of this.#peers) {
      if (peer.claims.role === 'controller' && peer.claims.deviceId === deviceId) peer.send(envelope)
    }
  }

  async #fromController(controller: RelayPeer, envelope: RelayEnvelope) {
    // Not awaited, or stopping a run would wait until a slow phone has all that it missed.
    if (envelope.kind === 'resume') this.#resume(controller).catch((error) => fail(controller, error))
    else if (isCommand(envelope)) await this.#command(controller, envelope)
  }

  async #resume(controller: RelayPeer) {
    const isCurrent = controller.forgetEvents()
    for await (const events of readResumedEvents(this.#database, controller.claims.userId)) {
      if (!isCurrent()) return
      controller.sendEvents(events)
      await controller.taken
    }
  }

  async #command(controller: RelayPeer, envelope: Command) {
    const turn = await this.#turnOf(controller.claims.userId, envelope)
    if (!turn?.isRemote) {
      // Otherwise its conversation was deleted, and an error would end all other runs of the page.
      if (envelope.kind === 'turn.start')
        controller.sendError('permission_denied', 'This run does not exist.')
      return
    }
    const device = this.#deviceOf(turn.deviceId)
    if (!device || !(await this.#mayConnect(device.claims))) {
      // An error ends all runs that the page follows on the computer of this connection.
      if (turn.deviceId === controller.claims.deviceId)
        controller.sendError('device_offline', 'The computer is offline.')
      return
    }
    if (envelope.kind !== 'turn.start') return this.#sendToDevices(turn.deviceId, envelope)
    if (!(await markStarted(this.#database, turn.id))) return
    // The record says where it runs, whatever the controller says.
    const { runtime, deviceId } = turn
    const payload = { ...envelope.payload, runtime, executor: { kind: 'device' as const, deviceId } }
    device.send({ ...envelope, payload })
  }

  async #turnOf(userId: string, envelope: TurnEnvelope): Promise<AgentTurn | undefined> {
    if (envelope.executorEpoch !== executorEpoch) return undefined
    const turn = await findTurn(this.#database, userId, envelope.turnId).catch(() => undefined)
    return turn?.conversationId === envelope.conversationId ? turn : undefined
  }

  /** Hands events of one remote turn to all controllers of its owner. */
  async publish(userId: string, events: readonly BatchedEvent[]) {
    for (const peer of this.#peers) {
      const isReader = peer.claims.role === 'controller' && peer.claims.userId === userId
      if (isReader && (await this.#staysSignedIn(peer))) peer.sendEvents(events)
    }
  }

  async #ping(peer: RelayPeer) {
    if (await this.#staysSignedIn(peer)) peer.ping()
  }

  /** Closes the connection if its user was signed out there meanwhile. The page then opens the sign-in screen. */
  async #staysSignedIn(peer: RelayPeer): Promise<boolean> {
    const isStaying = await isSignedIn(this.#database, peer.claims.userId, peer.claims.signInId)
    if (!isStaying) peer.close(4003, 'relay authorization expired')
    return isStaying
  }

  /** Asks the computer to stop a turn, if it is there. */
  cancel({ id, conversationId, deviceId }: AgentTurn) {
    const turn = { conversationId, turnId: id, executorEpoch }
    this.#sendToDevices(deviceId, { ...turn, kind: 'turn.cancel', payload: { reason: 'user_requested' } })
  }

  /** Only the one that runs the turn heeds it. */
  #sendToDevices(deviceId: string, body: EnvelopeBody) {
    for (const device of this.#devicesOf(deviceId)) device.send(body)
  }

  /** For a computer that may no longer be reached from afar. */
  endDevice(deviceId: string) {
    for (const device of this.#devicesOf(deviceId)) {
      device.close(1000, 'remote access is switched off')
      this.#leave(device)
    }
  }

  /** Ends all connections, for the service waits for them when it stops. */
  end() {
    clearInterval(this.#pinging)
    for (const peer of this.#peers) peer.terminate()
  }
}

function fail(peer: RelayPeer, error: unknown) {
  logError(error)
  peer.close(1011, 'relay message handler failed')
}

const isCommand = (envelope: RelayEnvelope): envelope is Command =>
  'turnId' in envelope && envelope.kind !== 'event.batch'
