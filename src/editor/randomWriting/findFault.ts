import { userEvent } from 'vitest/browser'
import { discardAnswer } from '../ai/answer/waitingAnswer.ts'
import { createNoteEditor } from '../createNoteEditor.ts'
import { plainText } from '../document/plainText.ts'
import { parseNote } from '../markdown/parseNote.ts'
import { isFormField } from '../surface/keyboard/isFormField.ts'
import { openEditor } from '../testEditor.tsx'
import { editorMarkdown } from '../writing/saving/editorMarkdown.ts'
import { createWriter } from './createWriter.ts'
import type { Step, Writing } from './randomWriting.ts'

/**
 * Writes in a real editor, saves the note, undoes everything and redoes it. Returns what goes wrong: an error, a lost word,
 * a lost focus, or another note than before. Its kind comes before the colon.
 */
export async function findFault({ note, steps }: Writing): Promise<string | undefined> {
  const errors = watchErrors()
  const { editor, surface, unmount, markdown: stored } = await openEditor(note)
  const text = surface.first().element()
  const perform = createWriter(editor, text)
  const replay = async (key: 'z' | 'y', rest: () => unknown[]) => {
    for (let round = 0; rest().length > 0 && round < 9; round++) {
      await userEvent.keyboard(`{Control>}${key.repeat(rest().length)}{/Control}`)
    }
  }
  const change = (what: string, expected: string) =>
    stored() === expected ? undefined : `${what}: ${stored()}\ninstead of\n${expected}`

  const write = async () => {
    const start = stored()
    let before = countWords(start)
    for (const step of steps) {
      const replaces = hasSelection() || isOnFormula()
      await perform(step)
      if (errors.found.length > 0) return `error: ${errors.found[0]}`
      const after = countWords(stored())
      const lost = lostWords(step, replaces, before, after)
      if (lost.length > 0)
        return `lost: ${lost.join()} after ${JSON.stringify(step)}, which left\n${stored()}`
      before = after
    }
    discardAnswer(editor)
    // Closes an open combobox, or the form of a formula, which is selected then.
    for (let round = 0; round < 2 && isInForm(); round++) await userEvent.keyboard('{Escape}')
    if (isInForm() || !text.contains(document.activeElement)) return 'focus: not in the text'
    await replay('y', () => editor.history.redos)
    const end = stored()
    // The first time, a tag written as text becomes one.
    const opened = saveAgain(editorMarkdown(editor, ''))
    const openedAgain = saveAgain(opened)
    if (openedAgain !== opened) return `save: ${openedAgain}\ninstead of\n${opened}`
    await replay('z', () => editor.history.undos)
    const undone = change('undo', start)
    if (undone) return undone
    await replay('y', () => editor.history.redos)
    const redone = change('redo', end)
    if (redone) return redone
    return errors.found.length > 0 ? `error: ${errors.found[0]}` : undefined
  }
  try {
    return await write()
  } finally {
    await unmount()
    errors.stop()
  }
}

const saveAgain = (markdown: string) => editorMarkdown(createNoteEditor(markdown), '')

const capitals = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ']

const countCapitals = (text: string) => capitals.map((capital) => text.split(capital).length - 1)

const countWords = (markdown: string) => countCapitals(plainText(parseNote(markdown)))

const namesOfKeys = /\{\/?[A-Z][^}]*\}/g
const deleting = /Backspace|Delete|\{Control>\}(?:\{Shift>\})?[zy]/
/** What replaces selected text: a typed character, or a line break. */
const typing = /^(?:[^{]|\{Enter|\{Shift>\}\{Enter)/

/** The words that are missing after a step: written ones, and, unless it was to delete some, those from before. */
function lostWords(step: Step, replaces: boolean, before: number[], after: number[]): string[] {
  const keys = 'keys' in step ? step.keys : ''
  if (deleting.test(keys) || ('clipboard' in step && step.clipboard === 'cut')) return []
  const isReplacing = replaces && (typing.test(keys) || 'paste' in step || 'clipboard' in step)
  const written = countCapitals(
    'paste' in step ? (step.paste['text/plain'] ?? '') : keys.replace(namesOfKeys, ''),
  )
  return capitals.filter((_, index) => {
    const expected = (written[index] ?? 0) + (isReplacing ? 0 : (before[index] ?? 0))
    return (after[index] ?? 0) < expected
  })
}

const isInForm = () => document.activeElement !== null && isFormField(document.activeElement)

function hasSelection(): boolean {
  const field = document.activeElement
  if (field && isFormField(field)) return field.selectionStart !== field.selectionEnd
  return window.getSelection()?.isCollapsed === false
}

/** Enter opens its form, whose text is selected. */
const isOnFormula = () =>
  document.querySelector('.equation[data-selected]') !== null && !document.activeElement?.matches('textarea')

/** Collects what would only be seen in the console. */
function watchErrors() {
  const found: string[] = []
  const listeners = new AbortController()
  const add = (error: unknown) => found.push(error instanceof Error ? String(error.stack) : String(error))
  window.addEventListener(
    'error',
    (event) => {
      event.preventDefault()
      add(event.error ?? event.message)
    },
    listeners,
  )
  window.addEventListener(
    'unhandledrejection',
    (event) => {
      event.preventDefault()
      add(event.reason)
    },
    listeners,
  )
  const { error } = console
  console.error = (...parts) => add(parts.map(String).join(' '))
  const stop = () => {
    listeners.abort()
    console.error = error
  }
  return { found, stop }
}
