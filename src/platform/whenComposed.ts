import { sleep } from './sleep.ts'

/** The field in which a word is being composed, such as a Chinese one. */
let field: EventTarget | null = null
let ending: ReturnType<typeof setTimeout> | undefined

function begin({ target }: Event) {
  // In Korean, the key that ends a syllable also begins the next one.
  clearTimeout(ending)
  field = target
}

function end() {
  // Firefox passes the word on only after this event.
  ending = setTimeout(() => {
    field = null
  })
}

document.addEventListener('compositionstart', begin, { capture: true })
document.addEventListener('compositionend', end, { capture: true })

/** For what changes a field after a slow answer: one whose text changes earlier keeps the letters typed for the word. */
export async function whenComposed() {
  while (field instanceof Node && field.isConnected) await sleep(100)
}
