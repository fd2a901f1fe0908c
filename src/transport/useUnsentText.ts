import { observable } from 'mobx'
import type { ChangeEvent, KeyboardEvent } from 'react'
import { isForInputMethod } from '../platform/inputMethod.ts'
import { typedSince } from '../platform/typedSince.ts'
import { whenComposed } from '../platform/whenComposed.ts'
import { type Attempt, attemptOf, nextAttempt } from './attempts.ts'

/** Where a text is stored until it is sent. Observable. */
export interface TextDraft {
  /** The name of its field. */
  field: string
  read: () => { content: string; attempt?: Attempt; reply?: { id: string } }
  change: (changes: { content?: string; attempt?: Attempt; reply?: undefined }) => void
  /** Called once a text has arrived: shows what else waits for the field. */
  next?: () => void
}

/** The fields whose text is on its way. People may close one and open it again before the answer. */
const sending = observable.set<string>()

/**
 * A text that stays in its field, and in `draft`, until the service has it. Use it in an `observer`.
 *
 * `deliver` is `mutateAsync` of a mutation, which tells people of a failure. After a lost answer, it gets the same id again, also
 * for corrected words: the service must then replace what it has.
 */
export function useUnsentText(
  draft: TextDraft,
  deliver: (content: string, attempt: Attempt) => Promise<unknown>,
  /** Called once the text has left its field. */
  onSent = () => {},
) {
  const { content: text } = draft.read()
  /** Gets what stands in the field by then, such as after an upload. */
  const write = (change: (text: string) => string) => {
    const { content, attempt } = draft.read()
    const changed = change(content)
    draft.change({ content: changed, attempt: attemptOf(changed, attempt) })
  }

  async function send() {
    // The last one may have arrived during a word, and still stand before this one.
    await whenComposed()
    const { content, attempt: last, reply } = draft.read()
    if (sending.has(draft.field) || !content.trim()) return
    const attempt = nextAttempt(content, last, reply?.id)
    draft.change({ attempt })
    sending.add(draft.field)
    try {
      await deliver(content, attempt)
    } catch {
      return
    } finally {
      sending.delete(draft.field)
    }
    await whenComposed()
    const later = draft.read()
    const rest = typedSince(content, later.content)
    // Otherwise, words that were corrected on the way would be there twice.
    const isCorrected = rest === later.content
    draft.change({ content: rest, attempt: isCorrected ? later.attempt : undefined })
    // Unless people have begun another answer meanwhile.
    if (!rest && later.reply === reply) draft.change({ reply: undefined })
    draft.next?.()
    onSent()
  }

  return {
    text,
    write,
    send,
    isSending: sending.has(draft.field),
    /** For the text area. */
    field: {
      value: text,
      onChange: ({ target }: ChangeEvent<HTMLTextAreaElement>) => write(() => target.value),
      onKeyDown(event: KeyboardEvent) {
        const { key, ctrlKey, metaKey, nativeEvent } = event
        if (key !== 'Enter' || !(ctrlKey || metaKey) || isForInputMethod(nativeEvent)) return
        event.preventDefault()
        void send()
      },
    },
  }
}
