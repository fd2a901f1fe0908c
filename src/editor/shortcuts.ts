import type { PlateEditor } from 'platejs/react'
import { pressedKeys } from './pressedKeys.ts'

type Written = NonNullable<PlateEditor['meta']['shortcuts'][string]>

interface Shortcut {
  keys: string[]
  run: NonNullable<Written['handler']>
}

const modifiers = ['mod', 'alt', 'shift']

const byEditor = new WeakMap<PlateEditor, Shortcut[]>()

/** "mod+alt+1", whatever the order in which the shortcut was written down. */
function inOrder(keys: string[]): string {
  const names = keys.map((key) => key.trim().toLowerCase())
  return [
    ...modifiers.filter((modifier) => names.includes(modifier)),
    ...names.filter((name) => !modifiers.includes(name)),
  ].join('+')
}

function combinations(keys: Written['keys']): string[] {
  const written = typeof keys === 'string' ? keys.split(',') : (keys ?? [])
  return written.map((keys) => inOrder(typeof keys === 'string' ? keys.split('+') : keys.map(String)))
}

/** Takes the shortcuts over from the framework, which gives each two listeners of its own that run at every key. */
export function takeShortcuts(editor: PlateEditor) {
  const shortcuts = Object.values(editor.meta.shortcuts).flatMap((shortcut) =>
    shortcut?.handler ? { keys: combinations(shortcut.keys), run: shortcut.handler } : [],
  )
  byEditor.set(editor, shortcuts)
  editor.meta.shortcuts = {}
}

/** Runs what the pressed keys stand for. Answers whether they stood for anything. */
export function runShortcut(editor: PlateEditor, event: KeyboardEvent): boolean {
  const pressed = pressedKeys(event)
  const shortcuts = byEditor.get(editor) ?? []
  return shortcuts.some(
    ({ keys, run }) => keys.includes(pressed) && run({ editor, event, eventDetails: {} }) !== false,
  )
}
