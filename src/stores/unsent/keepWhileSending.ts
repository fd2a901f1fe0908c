import { randomUuid } from '../../platform/randomUuid.ts'
import { type MessageDraft, messageDrafts, onTheirWay } from './messageDrafts.ts'

/**
 * Keeps a message on the device while its field is used for the next one. Returns what changes the stored one, and what
 * removes it.
 */
export function keepWhileSending(message: Omit<MessageDraft, 'id'>) {
  const id = randomUuid()
  onTheirWay.add(id)
  messageDrafts.push({ ...message, id })
  messageDrafts.flush()
  return {
    change: (change: Partial<MessageDraft>) =>
      messageDrafts.save(
        messageDrafts.list.map((draft) => (draft.id === id ? { ...draft, ...change } : draft)),
      ),
    remove: () => messageDrafts.removeByFind((draft) => draft.id === id),
  }
}
