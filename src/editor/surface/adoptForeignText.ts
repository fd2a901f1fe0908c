import type { PlateEditor } from 'platejs/react'
import { hasAndroidKeyboard } from './androidInput.ts'
import { insertLines } from './insertLines.ts'
import { objectCharacter, type PageText, pointAt, readText } from './pageText.ts'
import { renderNow } from './renderNow.tsx'

/**
 * Text expanders, dictation and spelling correctors change the page themselves. No `beforeinput` tells the framework, so
 * their words would be on the screen, but not in the note. This reverts what they did to the page, and makes the same
 * changes in the note. Returns a cleanup function.
 */
export function adoptForeignText(editor: PlateEditor, surface: HTMLElement): () => void {
  // Keyboards on Android do this all the time, and the framework handles it there.
  if (hasAndroidKeyboard) return () => {}
  let announced: InputEvent | undefined
  let mutations: MutationRecord[] = []
  let steps: PageText[] = []
  // Changes without an `input` event are ignored: those of a page translation must not be saved.
  const observer = new MutationObserver(() => {})

  const announce = (event: InputEvent) => {
    announced = event
  }
  const notice = (event: Event) => {
    const isAnnounced = announced && !announced.defaultPrevented
    announced = undefined
    const records = observer.takeRecords()
    const { isComposing, inputType } = event as InputEvent
    // Firefox sends the last event of each composed word without `beforeinput`, after the composition has ended.
    const isComposed = isComposing || inputType === 'insertCompositionText'
    if (event.target !== surface || isAnnounced || isComposed) return
    // A template with several lines sends an event for each, and the browser loses its place if they change meanwhile.
    if (steps.length === 0) queueMicrotask(adopt)
    mutations.push(...records)
    steps.push(readText(surface))
  }
  const adopt = () => {
    const last = readText(surface)
    const wanted = [...steps, last]
    for (const mutation of [...mutations, ...observer.takeRecords()].reverse()) revert(mutation)
    mutations = []
    steps = []
    for (const step of wanted) {
      replaceText(editor, readText(surface), step)
      renderNow(editor)
    }
    // Correctors put the caret back to where it was.
    const page = readText(surface)
    const caret = page.text === last.text && last.caret !== undefined && pointAt(editor, page, last.caret)
    if (caret) editor.tf.select(caret)
    // The next event may come before the observer's callback, and would revert what has been rendered here.
    observer.takeRecords()
  }

  observer.observe(surface, {
    childList: true,
    subtree: true,
    characterData: true,
    characterDataOldValue: true,
  })
  surface.addEventListener('beforeinput', announce, true)
  surface.addEventListener('input', notice, true)
  return () => {
    observer.disconnect()
    surface.removeEventListener('beforeinput', announce, true)
    surface.removeEventListener('input', notice, true)
  }
}

export function revert({ type, target, oldValue, addedNodes, removedNodes, nextSibling }: MutationRecord) {
  if (type === 'characterData') target.nodeValue = oldValue
  for (const node of addedNodes) target.removeChild(node)
  for (const node of removedNodes) target.insertBefore(node, nextSibling)
}

/** Makes the note say what the page said. Only what differs is replaced, so that the rest keeps its format. */
function replaceText(editor: PlateEditor, page: PageText, { text, caret = text.length }: PageText) {
  if (page.text === text) return
  const most = Math.min(page.text.length, text.length)
  // In "a a", the caret tells which of the two is new.
  let end = commonEnd(page.text, text, Math.min(most, text.length - caret))
  let start = 0
  while (start < most - end && page.text[start] === text[start]) start++
  end = commonEnd(page.text, text, most - start)
  const isInserted = start + end === page.text.length
  const anchor = pointAt(editor, page, start, !isInserted)
  const focus = pointAt(editor, page, page.text.length - end)
  if (!anchor || !focus) return
  editor.tf.select({ anchor, focus })
  insertLines(editor, text.slice(start, text.length - end).replaceAll(objectCharacter, ''))
}

function commonEnd(one: string, other: string, most: number): number {
  let length = 0
  while (length < most && one.at(-1 - length) === other.at(-1 - length)) length++
  return length
}
