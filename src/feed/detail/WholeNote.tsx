import { observer } from 'mobx-react-lite'
import type { LegacyNote } from '../../contracts/legacyNote.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { cardNote } from '../card/cardNote.ts'
import { NoteCardBody } from '../card/NoteCardBody.tsx'
import { NoteCardFooter } from '../card/NoteCardFooter.tsx'
import { NoteCardHeader } from '../card/NoteCardHeader.tsx'
import { noteTitle } from '../noteText/noteTitle.ts'
import { feedConfig } from '../view/feedConfig.ts'
import { BackButton } from './BackButton.tsx'
import '../card/card.css'
import './detail.css'

/** A note from its first word to its last, with its menu. */
export const WholeNote = observer(function WholeNote({ note }: { note: LegacyNote }) {
  const { t } = useTranslation()
  const config = feedConfig()
  const shown = cardNote(note, { forceBlog: false, isSharePage: true, config })
  // Many notes begin with their title.
  const hasOwnTitle = Boolean(note.title?.trim()) && shown.title !== noteTitle('', note.content)
  return (
    <article className="whole-note">
      <BackButton />
      {note.isRecycle && (
        <p role="status" className="whole-note-state">
          {t('this-note-is-in-the-trash')}
        </p>
      )}
      <NoteCardHeader quenzoItem={shown} config={config} isShareMode={false} isExpanded />
      {hasOwnTitle && <h2>{shown.title}</h2>}
      <NoteCardBody quenzoItem={shown} isShareMode={false} isExpanded />
      <NoteCardFooter quenzoItem={shown} isShareMode={false} />
    </article>
  )
})
