import { deviceStorage } from '../../../platform/deviceStorage.ts'

const key = 'emoji:frequent'
const limit = 16

const initial = [
  '+1',
  'clap',
  'grinning',
  'heart',
  'heart_eyes',
  'hugging_face',
  'joy',
  'kissing_heart',
  'laughing',
  'pray',
  'rocket',
  'scream',
  'see_no_evil',
]

/** How often each emoji was chosen on this device. */
function readCounts(): Map<string, number> {
  const stored = deviceStorage.get(key)
  const defaults = new Map(initial.map((id) => [id, 1]))
  if (stored === null) return defaults
  try {
    const counts: unknown = JSON.parse(stored)
    if (counts && typeof counts === 'object' && !Array.isArray(counts)) {
      return new Map(Object.entries(counts).map(([id, count]) => [id, Number(count) || 0]))
    }
  } catch {
    // Removed below.
  }
  deviceStorage.remove(key)
  return defaults
}

/** The ids of the most used emoji, the first one most often. */
export const frequentEmoji = (): string[] =>
  [...readCounts()]
    .sort(([, one], [, other]) => other - one)
    .slice(0, limit)
    .map(([id]) => id)

export function countEmoji(id: string) {
  const counts = readCounts()
  counts.set(id, (counts.get(id) ?? 0) + 1)
  deviceStorage.set(key, JSON.stringify(Object.fromEntries(counts)))
}
