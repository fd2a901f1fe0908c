import { useMemo } from 'react'
import { useMediaQuery } from '../../platform/useMediaQuery.ts'
import { headingOutline } from '../noteText/headingOutline.ts'
import { OutlinePanel } from './OutlinePanel.tsx'

/** Where the text is 720 px wide and the panel has room beside it. */
const roomBesideText = '(width >= 1296px)'

interface NoteOutlineProps {
  /** Markdown. */
  content: string
  visible: boolean
}

/** The headings of the open note, beside its text. One heading needs no outline. */
export function NoteOutline({ content, visible }: NoteOutlineProps) {
  const hasRoom = useMediaQuery(roomBesideText)
  const headings = useMemo(() => headingOutline(content), [content])
  return visible && hasRoom && headings.length > 1 && <OutlinePanel headings={headings} />
}
