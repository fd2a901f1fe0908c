import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import type { Note } from '../../../contracts/notes/note.ts'
import { hasUnsentWords } from '../../../notes/card/unsentWords.ts'
import { noteDrafts } from '../../../stores/unsent/noteDrafts.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { authClient } from '../../../transport/session/auth.ts'
import { adoptDevice } from '../../../transport/session/deviceOwner.ts'

/** Tells the owner that the editor holds words which are not in the post. */
export const UnsentPostMark = observer(function UnsentPostMark({ note }: { note: Note }) {
  const { t } = useTranslation()
  useEffect(() => {
    loadOwnDrafts().catch((error) => console.error('The drafts were not loaded:', error))
  }, [])
  return hasUnsentWords(note) && <p className="unsent-post">{t('unsent-words')}</p>
})

/** A whole session would also take over what closed windows have left for the composer, which this page doesn't have. */
async function loadOwnDrafts() {
  const { data } = await authClient.getSession()
  if (!data) return
  adoptDevice(data.user.id)
  noteDrafts.load()
}
