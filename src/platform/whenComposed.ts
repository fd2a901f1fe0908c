import { sleep } from './sleep.ts'

/** The field in which a word is being composed, such as a Chinese one. Android phones compose every word. */
let field: EventTarget | null = null
let composed: Promise<void> | undefined

function begin({ target }: Event) {
  field = target
  composed ??= waitForEnd()
}

function end() {
  field = null
}

document.addEventListener('compositionstart', begin, { capture: true })
document.addEventListener('compositionend', end, { capture: true })

/** A field that has gone, or was moved within the page, has lost the focus without the end of its word. */
export const isComposing = () => field !== null && field === document.activeElement

async function waitForEnd() {
  // Not at the event itself: Firefox passes the word on after it, and Korean goes on with the next syllable.
  do await sleep(50)
  while (isComposing())
  composed = undefined
}

/**
 * For what changes a field after a slow answer: one whose text changes earlier keeps the letters typed for the word. All who
 * wait go on in their order.
 */
export const whenComposed = async () => composed
