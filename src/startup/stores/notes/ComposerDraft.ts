import { deviceStorage } from '../../../platform/deviceStorage.ts'
import { owned } from '../deviceOwner.ts'
import { StorageState } from '../StorageState.ts'
import { safeParse } from '../safeParse.ts'

const nothing = { content: '' }
const emptied = JSON.stringify(nothing)

/**
 * The text of the composer. Each open page writes one of its own, and the device has a single place for them: what is
 * sent from one page must not take away the words that another one holds.
 */
export class ComposerDraft extends StorageState<{ content: string }> {
  /** Words that this page has only read there may have been changed or sent by another one since. */
  #isWrittenHere = false

  constructor() {
    super({ ...owned('createModeNote'), default: nothing, debounceMs: 400 })
    window.addEventListener('storage', ({ key, oldValue, newValue }) => {
      const isOther = oldValue !== JSON.stringify(this.value)
      if (key === this.place && newValue === emptied && isOther && this.#isWrittenHere) this.#putBack('')
    })
    document.addEventListener('visibilitychange', () => {
      if (!document.hidden || !this.#isWrittenHere || !this.isReplaced) return
      const other: unknown = safeParse(deviceStorage.get(this.place) ?? '')?.content
      if (typeof other === 'string' && !other.includes(this.value.content)) this.#putBack(other)
    })
  }

  /** Neither page may come back: the device then has the words of both. */
  #putBack(other: string) {
    const content = [this.value.content, other].filter(Boolean).join('\n\n')
    if (this.value.content) this.put(JSON.stringify({ content }))
  }

  protected override store() {
    const isEmpty = !this.value.content
    this.#isWrittenHere = !isEmpty
    return (isEmpty && this.isReplaced) || super.store()
  }
}
