import { observable } from 'mobx'
import type { LegacyNote } from '../../startup/contracts/legacyNote.ts'
import { saveChange } from './saveChange.ts'

/** What people changed in a card and the service does not have yet, by the notes' ids. Cards come and go meanwhile. */
const texts = observable.map<string, string>()

/** A note's text as its reader left it. */
export const currentText = ({ id, content }: Pick<LegacyNote, 'id' | 'content'>) => texts.get(id) ?? content

/** Shows a changed text at once, and saves it. Of those that come while one is being saved, the last goes out. */
export async function changeText(id: string, content: string) {
  const isSaving = texts.has(id)
  texts.set(id, content)
  if (isSaving) return
  let sent: string | undefined
  while (sent !== texts.get(id)) {
    sent = texts.get(id)
    const saved = await saveChange({ id, content: sent, refresh: false, showToast: false })
    if (!saved) break
  }
  texts.delete(id)
}
