import type { StoredAgentEvent } from '../../contracts/ai/chat.ts'
import { foldAgentEvents } from './foldAgentEvents.ts'

/**
 * Finds the agent's last words among all that it said. They are the answer; the words before them become progress in its
 * activity.
 */
export function readAgentAnswer(content: string, stored: readonly StoredAgentEvent[]) {
  // It didn't show while the agent worked either.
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
