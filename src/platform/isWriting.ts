import { sleep } from './sleep.ts'

/** Whether the focused text field contains text. */
export function isWriting(): boolean {
  const field = document.activeElement
  if (!field?.matches(':read-write')) return false
  // Not the text of an editor, which contains a placeholder.
  return 'value' in field ? field.value !== '' : field.querySelector('[data-slate-string]') !== null
}

let pressedAt = Number.NEGATIVE_INFINITY

function press({ timeStamp }: Event) {
  pressedAt = timeStamp
}

document.addEventListener('keydown', press, { capture: true })
document.addEventListener('pointerdown', press, { capture: true })

/** Whoever has just sent a note may begin the next one in the empty field. */
const mayGoOn = () =>
  document.activeElement?.matches(':read-write') === true && performance.now() - pressedAt < 2000

/** For what opens by itself, such as the dialog of a late answer: it would take the next letters. */
export async function whenNobodyWrites() {
  while (isWriting() || mayGoOn()) await sleep(300)
}

/** The same for a question that can't wait until people have left the field: after a second without a key. */
export async function whenWritingPauses() {
  let hasPaused = !isWriting()
  const goOn = () => {
    hasPaused = false
  }
  window.addEventListener('keydown', goOn, true)
  while (!hasPaused) {
    hasPaused = true
    await sleep(1000)
  }
  window.removeEventListener('keydown', goOn, true)
}
