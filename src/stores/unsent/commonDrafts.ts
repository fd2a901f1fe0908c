import { deviceStorage, safeParse } from '../../platform/deviceStorage.ts'
import { mergeList } from '../../platform/mergeList.ts'
import { withLock } from '../../platform/withLock.ts'
import { owned, ownedByWindow } from '../../transport/session/deviceOwner.ts'
import { StorageListState } from '../state/StorageListState.ts'
import { composerDraft } from './noteDrafts.ts'
import { hasWords } from './returnedNotes.ts'
import { prependText } from './sentNotes.ts'

/*
 * Earlier versions stored the drafts of all windows under common keys. Some may still be open, so the part of each window moves
 * only once that is closed.
 */

const listKeys = ['createModeAttachments', 'returnedNotes', 'sentNotes', 'messageDrafts'] as const

interface CommonItem {
  /** The window that has written it. Not all items name it. */
  window?: string
}

const commonList = (key: (typeof listKeys)[number]) => new StorageListState<CommonItem>(owned(key))
const textKey = () => owned('createModeNote').storageKey()

/** Returns the composers' texts by window. */
function commonTexts(): Map<string, string> {
  const { content, pages } = safeParse(deviceStorage.get(textKey()) ?? '') ?? {}
  const texts = Object.entries<unknown>(pages ?? { '': content })
  return new Map(texts.flatMap(([id, text]) => (typeof text === 'string' && text ? [[id, text]] : [])))
}

export const commonDraftWindows = (): string[] => [
  ...commonTexts().keys(),
  ...listKeys.flatMap((key) => commonList(key).list.map(({ window = '' }) => window)),
]

/** Moves what a window has stored under common keys to keys of its own. */
export async function separateDrafts(window: string) {
  if (!commonDraftWindows().includes(window)) return
  // Windows that are reloaded together would write back what the others have moved.
  await withLock('quenzo-common-drafts', async () => moveDrafts(window))
}

function moveDrafts(window: string) {
  const texts = commonTexts()
  const text = texts.get(window)
  if (text) {
    texts.delete(window)
    const others = { content: [...texts.values()].join('\n\n'), pages: Object.fromEntries(texts) }
    deviceStorage.set(textKey(), JSON.stringify(others))
    const own = composerDraft(window).text
    const { content } = own.value
    // An earlier version that is open elsewhere may have stored older words again.
    if (!hasWords(content, text)) own.save({ content: prependText(text, content) })
    own.flush()
  }
  for (const key of listKeys) {
    const common = commonList(key)
    const left = common.list.filter(({ window: id = '' }) => id === window)
    if (left.length === 0) continue
    common.save(common.list.filter((item) => !left.includes(item)))
    const own = new StorageListState<CommonItem>(ownedByWindow(key, window))
    own.save(mergeList([], own.list, left))
  }
}
