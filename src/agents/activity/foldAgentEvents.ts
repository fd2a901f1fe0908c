import type { StoredAgentEvent } from '../../contracts/ai/chat.ts'

export interface AgentTextItem {
  kind: 'text'
  id: string
  text: string
}

export interface AgentActivityGroup {
  kind: 'activity'
  id: string
  events: StoredAgentEvent[]
}

/** Groups a turn's events into texts and the activity between them. Related events stay in the group of the first one. */
export function foldAgentEvents(events: readonly StoredAgentEvent[]): (AgentTextItem | AgentActivityGroup)[] {
  const items: (AgentTextItem | AgentActivityGroup)[] = []
  const texts = new Map<string, AgentTextItem>()
  const groups = new Map<string, AgentActivityGroup>()
  for (const event of events) {
    const { type, payload, itemId, eventId = '' } = event
    if (event.visibility !== 'user' || type === 'turn.status' || type.startsWith('reasoning.')) continue
    if (type === 'assistant.text.delta' || type === 'assistant.text.snapshot') {
      const id = itemId ?? eventId
      let item = texts.get(id)
      if (!item) {
        item = { kind: 'text', id, text: '' }
        texts.set(id, item)
        items.push(item)
      }
      item.text = type === 'assistant.text.delta' ? `${item.text}${payload.delta}` : String(payload.text)
      continue
    }
    const key = typeof payload.requestId === 'string' ? payload.requestId : (itemId ?? eventId)
    const last = items.at(-1)
    let group = groups.get(key) ?? (last?.kind === 'activity' ? last : undefined)
    if (!group) {
      group = { kind: 'activity', id: eventId, events: [] }
      items.push(group)
    }
    groups.set(key, group)
    group.events.push(event)
  }
  return items
}
