import { deviceStorage } from '../../platform/deviceStorage.ts'
import { randomUuid } from '../../platform/randomUuid.ts'
import { safeParse } from '../../platform/safeParse.ts'
import { owned } from '../../transport/deviceOwner.ts'
import { StorageState } from '../StorageState.ts'

type WordsByPage = Map<string, string>

/** What each page has written. Older drafts are nobody's. */
function readPages(stored: string | null): WordsByPage {
  const { content, pages } = safeParse(stored ?? '') ?? {}
  const words = new Map<string, string>()
  for (const [page, text] of Object.entries<unknown>(pages ?? { '': content })) {
    if (typeof text === 'string' && text) words.set(page, text)
  }
  return words
}

/**
 * The text of the composer. Pages that are open side by side write one each, and all of them may be closed at once: the
 * device has the words of every page, one after the other, and a page changes its own alone.
 */
export class ComposerDraft extends StorageState<{ content: string }> {
  readonly #page = randomUuid()
  /** The words that this page began with. They are its own now. */
  #taken = readPages(deviceStorage.get(this.place))

  constructor() {
    super({ ...owned('createModeNote'), default: { content: '' }, debounceMs: 400 })
  }

  override load() {
    // Also called by the constructor above, which comes before this class has anything.
    if (#taken in this) this.#taken = readPages(deviceStorage.get(this.place))
    const { content } = super.load()
    this.value = { content }
    return this.value
  }

  protected override store() {
    const pages = readPages(deviceStorage.get(this.place))
    for (const [page, words] of this.#taken) if (pages.get(page) === words) pages.delete(page)
    const { content } = this.value
    if (content) pages.set(this.#page, content)
    else pages.delete(this.#page)
    const all = { content: [...pages.values()].join('\n\n'), pages: Object.fromEntries(pages) }
    return deviceStorage.set(this.place, JSON.stringify(pages.size > 0 ? all : { content: '' }))
  }
}
