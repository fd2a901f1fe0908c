import type { PlateEditor } from 'platejs/react'
import { keyCombination } from './keyCombination.ts'

type PluginShortcut = NonNullable<PlateEditor['meta']['shortcuts'][string]>

interface Shortcut {
  combinations: string[]
  run: NonNullable<PluginShortcut['handler']>
}

const shortcutsOf = new WeakMap<PlateEditor, Shortcut[]>()

/** Replaces the framework's shortcut handling, which adds two listeners per shortcut that run at every key. */
export function registerShortcuts(editor: PlateEditor) {
  const shortcuts = Object.values(editor.meta.shortcuts).flatMap((shortcut) =>
    shortcut?.handler ? { combinations: combinationsOf(shortcut.keys), run: shortcut.handler } : [],
  )
  shortcutsOf.set(editor, shortcuts)
  editor.meta.shortcuts = {}
}

/** Runs the shortcut for the pressed keys. Returns whether one has handled them. */
export function runShortcut(editor: PlateEditor, event: KeyboardEvent): boolean {
  const pressed = keyCombination(event)
  const shortcuts = shortcutsOf.get(editor) ?? []
  return shortcuts.some(
    ({ combinations, run }) =>
      combinations.includes(pressed) && run({ editor, event, eventDetails: {} }) !== false,
  )
}

function combinationsOf(keys: PluginShortcut['keys']): string[] {
  const combinations = typeof keys === 'string' ? keys.split(',') : (keys ?? [])
  return combinations.map((keys) => normalize(typeof keys === 'string' ? keys.split('+') : keys.map(String)))
}

const modifiers = ['mod', 'alt', 'shift']

/** "mod+alt+1", in whatever order the plugin lists the keys. */
function normalize(keys: string[]): string {
  const names = keys.map((key) => key.trim().toLowerCase())
  return [
    ...modifiers.filter((modifier) => names.includes(modifier)),
    ...names.filter((name) => !modifiers.includes(name)),
  ].join('+')
}
