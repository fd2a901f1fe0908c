import { observer } from 'mobx-react-lite'
import { useMemo } from 'react'
import { useMediaQuery } from '../../platform/useMediaQuery.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { headingOutline } from '../noteText/headingOutline.ts'
import { OutlinePanel } from './OutlinePanel.tsx'

/** Where the text is 720 px wide and the panel has room beside it. */
const roomBesideText = '(width >= 1296px)'

interface NoteOutlineProps {
  noteId: string
  /** Markdown. */
  content: string
  visible: boolean
}

/** The headings of the open note, beside its text. One heading needs no outline. */
export const NoteOutline = observer(function NoteOutline({ noteId, content, visible }: NoteOutlineProps) {
  const hasRoom = useMediaQuery(roomBesideText)
  const written = RootStore.Get(QuenzoStore).getEditDraft(noteId)?.content || content
  const headings = useMemo(() => headingOutline(written), [written])
  return visible && hasRoom && headings.length > 1 && <OutlinePanel headings={headings} />
})
