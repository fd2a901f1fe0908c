import { sleep } from './sleep.ts'
import { isComposing } from './whenComposed.ts'

const isInField = () => document.activeElement?.matches(':read-write') === true

/** Whether the focused text field contains text. */
export function isWriting(): boolean {
  // An editor contains its first word only once that is complete.
  if (isComposing()) return true
  const field = document.activeElement
  if (!field || !isInField()) return false
  // Not the text of an editor, which contains a placeholder.
  return 'value' in field ? field.value !== '' : field.querySelector('[data-slate-string]') !== null
}

let pressedAt = Number.NEGATIVE_INFINITY

function press() {
  pressedAt = performance.now()
}

document.addEventListener('keydown', press, { capture: true })
document.addEventListener('pointerdown', press, { capture: true })

const hasPaused = (milliseconds: number) => performance.now() - pressedAt > milliseconds

/** For what opens by itself, such as the dialog of a late answer: it would take the next letters. */
export async function whenNobodyWrites() {
  // After sending a note, people may begin the next one in the empty field.
  while (isWriting() || (isInField() && !hasPaused(2000))) await sleep(300)
}

/** The same for a question that can't wait until people have left the field: after a second without a key. */
export async function whenWritingPauses() {
  while (isWriting() && !hasPaused(1000)) await sleep(200)
}
