import type { StoredAgentEvent } from '../../contracts/ai/chat.ts'
import { foldAgentEvents } from './foldAgentEvents.ts'

/**
 * Returns the agent's last text as the answer. Its earlier texts are marked as commentary, which the activity panel shows.
 */
export function readAgentAnswer(content: string, stored: readonly StoredAgentEvent[]) {
  // Private events are not shown during the run either.
  const events = stored.filter(({ visibility }) => visibility !== 'private')
  const items = foldAgentEvents(events)
  const last = items.at(-1)
  if (last?.kind !== 'text' || items.every(({ kind }) => kind === 'text')) return { text: content, events }
  const isEarlierText = ({ type, itemId, eventId }: StoredAgentEvent) =>
    type.startsWith('assistant.text.') && (itemId ?? eventId) !== last.id
  return {
    text: last.text,
    events: events.map((event) =>
      isEarlierText(event) ? { ...event, payload: { ...event.payload, phase: 'commentary' } } : event,
    ),
  }
}
