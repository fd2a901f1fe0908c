import { useRef, useState } from 'react'
import { DialogStore } from '../../../startup/stores/DialogStore.ts'
import type { NoteToSave } from '../../../startup/stores/notes/NoteToSave.ts'
import { saveChange } from '../../card/saveChange.ts'

/** Saves what a dialog changed of a note, once at a time. The dialog stays until that has worked. */
export function useSaveAndClose() {
  const [isSaving, setSaving] = useState(false)
  const running = useRef(false)
  async function save(change: NoteToSave) {
    if (running.current) return
    running.current = true
    setSaving(true)
    const saved = await saveChange(change)
    running.current = false
    setSaving(false)
    if (saved) DialogStore.close()
  }
  return { isSaving, save }
}
