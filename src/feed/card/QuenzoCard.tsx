import { observer } from 'mobx-react-lite'
import type { MouseEvent } from 'react'
import type { LegacyNote } from '../../contracts/legacyNote.ts'
import { classes } from '../../ui/controls/classes.ts'
import { ArticleCardBody } from '../article/ArticleCardBody.tsx'
import { ShowEditQuenzoModel } from '../dialogs/ShowEditQuenzoModel.tsx'
import { openNoteMenu, selectNote } from '../menu/noteMenu.ts'
import { feedConfig } from '../view/feedConfig.ts'
import { ArticleLink } from './ArticleLink.tsx'
import { cardNote } from './cardNote.ts'
import { NoteCardBody } from './NoteCardBody.tsx'
import { NoteCardFooter } from './NoteCardFooter.tsx'
import { NoteCardHeader } from './NoteCardHeader.tsx'
import './card.css'

const controls = 'a, button, input, label, select, summary, audio, video, [role="button"], [role="slider"]'

interface QuenzoCardProps {
  quenzoItem: LegacyNote
  /** Somebody else's note: it can only be read. */
  isShareMode?: boolean
  /** The page shines through. */
  glassEffect?: boolean
  /** Shows as an article, however short it is. */
  forceBlog?: boolean
  /** Fills its place in a row of equal cards. */
  equalHeight?: boolean
  /** Articles without a picture get a cover of their own. */
  showAutoArticleCover?: boolean
  className?: string
  /** For a card that is read by itself: larger, and whole. */
  defaultExpanded?: boolean
}

/** One note, wherever notes are listed. */
export const QuenzoCard = observer(function QuenzoCard({
  quenzoItem,
  isShareMode = false,
  glassEffect = false,
  forceBlog = false,
  equalHeight = false,
  showAutoArticleCover = true,
  className,
  defaultExpanded = false,
}: QuenzoCardProps) {
  const config = feedConfig()
  const isSharePage = window.location.pathname.includes('/share/')
  const note = cardNote(quenzoItem, { forceBlog, isSharePage, config })

  function openMenu(event: MouseEvent) {
    event.preventDefault()
    event.stopPropagation()
    selectNote(note)
    openNoteMenu({ x: event.clientX, y: event.clientY })
  }

  function edit({ target }: MouseEvent) {
    // Two quick presses on a button are meant for the button.
    if (!(target instanceof Element) || target.closest(controls)) return
    selectNote(note)
    ShowEditQuenzoModel()
  }

  const body = note.isBlog ? (
    <ArticleCardBody
      quenzoItem={note}
      isExpanded={defaultExpanded}
      equalHeight={equalHeight}
      showAutoCover={showAutoArticleCover}
    />
  ) : (
    <NoteCardBody quenzoItem={note} isShareMode={isShareMode} isExpanded={defaultExpanded} />
  )
  return (
    <div data-note-card-id={note.id} className={equalHeight ? 'h-full' : undefined}>
      <article
        className={classes('note-card', className)}
        data-glass={glassEffect || undefined}
        data-article={note.isBlog || undefined}
        data-equal-height={equalHeight || undefined}
        onContextMenu={isShareMode ? undefined : openMenu}
        onDoubleClick={isShareMode ? undefined : edit}
      >
        <NoteCardHeader
          quenzoItem={note}
          config={config}
          isShareMode={isShareMode}
          isExpanded={defaultExpanded}
        />
        {note.isBlog && !isShareMode ? <ArticleLink note={note}>{body}</ArticleLink> : body}
        <NoteCardFooter quenzoItem={note} isShareMode={isShareMode} />
      </article>
    </div>
  )
})
