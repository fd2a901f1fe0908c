import type { Conversation } from '../../contracts/ai/conversation.ts'

/**
 * Returns the whole list after dropping a row on another one of the same tab. Rows of other tabs keep their positions.
 * Returns undefined if nothing changes, for example between a pinned and an unpinned row.
 */
export function reorderConversations(
  all: readonly Conversation[],
  shown: readonly Conversation[],
  id: string,
  target: string,
): Conversation[] | undefined {
  const from = shown.findIndex((row) => row.id === id)
  const to = shown.findIndex((row) => row.id === target)
  const [moved, other] = [shown[from], shown[to]]
  if (!moved || !other || moved === other || moved.isPinned !== other.isPinned) return undefined
  const order = shown.toSpliced(from, 1).toSpliced(to, 0, moved)
  return all.map((row) => (shown.includes(row) ? (order.shift() ?? row) : row))
}
