import type { AgentEvent, DurableAgentEvent } from '../../contracts/agents/agentEvent.ts'
import { deviceDatabase } from '../../platform/deviceDatabase.ts'
import { event as appEvents } from '../../transport/event.ts'
import { pageUser } from '../../transport/session/deviceOwner.ts'
import { AgentEventAppendQueue } from './AgentEventAppendQueue.ts'
import { appendAtLast } from './appendAgentEvents.ts'

interface StoredEvent {
  userId: string
  event: DurableAgentEvent
}

const request = deviceDatabase('quenzo-agent-events', 'events')

const warn = (error: unknown) => console.warn('The device did not store the events of an agent:', error)

async function ownEvents(): Promise<DurableAgentEvent[]> {
  const stored: StoredEvent[] = await request((store) => store.getAll())
  return stored.flatMap(({ userId, event }) => (userId === pageUser.get() ? event : []))
}

/**
 * Keeps what an agent did on the device until the service has it: if the page is reloaded without a connection, it is
 * nowhere else. None of these functions rejects.
 */
export const waitingEvents = {
  async add(event: DurableAgentEvent) {
    const stored = { userId: pageUser.get(), event } satisfies StoredEvent
    await request((store) => store.put(stored, event.eventId)).catch(warn)
  },

  async remove(events: readonly AgentEvent[]) {
    await Promise.all(events.map(({ eventId }) => request((store) => store.delete(eventId)))).catch(warn)
  },

  /** Returns what earlier pages have left, by turn. */
  async load(): Promise<Map<string, DurableAgentEvent[]>> {
    const events = await ownEvents().catch(() => [])
    return Map.groupBy(
      events.sort((one, other) => one.sequence - other.sequence),
      ({ turnId }) => turnId,
    )
  },
}

/** Sends the events of a turn on this computer to the service, however long that takes. */
export function createRunLog(turnId: string) {
  let isWhole = true
  const queue = new AgentEventAppendQueue(async (events) => {
    isWhole = (await appendAtLast(turnId, events)) && isWhole
    void waitingEvents.remove(events)
  })
  return {
    add(event: DurableAgentEvent) {
      void waitingEvents.add(event)
      queue.enqueue(event)
    },
    /** Resolves once nothing waits any more, to whether the service has taken all events. */
    async drain() {
      await queue.drain()
      return isWhole
    },
  }
}

// The next user of the device must not find them.
appEvents.on('user:token', (data) => {
  if (!data) void ownEvents().then(waitingEvents.remove).catch(warn)
})
