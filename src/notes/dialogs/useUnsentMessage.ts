import { useEffect, useEffectEvent } from 'react'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { noteDrafts } from '../../stores/unsent/noteDrafts.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { event } from '../../transport/event.ts'
import { hasUnsentWords } from '../card/unsentWords.ts'

/** When an editor closes, says that changes of its note were not sent: people would take them for saved. */
export function useUnsentMessage(note: LegacyNote) {
  const { t } = useTranslation()
  const tell = useEffectEvent(() => {
    // The editor inside unmounts after this one, and has yet to report the last words.
    event.emit('editor:flush')
    const isKept = hasUnsentWords(note) && !noteDrafts.areEditsErased()
    if (isKept) RootStore.Get(ToastPlugin).success(t('kept-as-unsent'))
  })
  useEffect(() => () => tell(), [])
}
