import './card.css'
import { observer } from 'mobx-react-lite'
import type { MouseEvent, ReactNode } from 'react'
import type { LegacyNote } from '../../contracts/legacyNote.ts'
import { idleTime } from '../../platform/idleTime.ts'
import { QuenzoEditor } from '../../screens/editorPreload.ts'
import { FullscreenEditor } from '../../screens/fullscreenPreload.ts'
import { classes } from '../../ui/controls/classes.ts'
import { isForAnotherTab, PageLink } from '../../ui/controls/PageLink.tsx'
import { ArticleCardBody } from '../article/ArticleCardBody.tsx'
import { ShowEditQuenzoModel } from '../dialogs/ShowEditQuenzoModel.tsx'
import { openFullscreenNote } from '../fullscreen/openFullscreenNote.ts'
import { openNoteMenu, selectNote } from '../menu/noteMenu.ts'
import { feedConfig } from '../view/feedConfig.ts'
import { type CardNote, cardNote } from './cardNote.ts'
import { NoteCardBody } from './NoteCardBody.tsx'
import { NoteCardFooter } from './NoteCardFooter.tsx'
import { NoteCardHeader } from './NoteCardHeader.tsx'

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

async function preload() {
  // Articles also come under the pointer of people who only scroll.
  await idleTime()
  // Without connection the article's code comes when it is opened, or says then that it can't.
  await Promise.all([FullscreenEditor.preload(), QuenzoEditor.preload()]).catch(() => {})
}

/**
 * Holds the body of an article's card and reaches under all that can be pressed on it, so that the rest of the card
 * opens the article. Another tab shows it on a page of its own.
 */
function ArticleLink({ note, children }: { note: CardNote; children: ReactNode }) {
  const open = (event: MouseEvent) => {
    if (isForAnotherTab(event)) return
    event.preventDefault()
    openFullscreenNote(note)
  }
  return (
    <PageLink
      to={`/detail?id=${note.id}`}
      className="note-card-link"
      aria-label={note.title}
      onClick={open}
      onPointerEnter={preload}
      onFocus={preload}
    >
      {children}
    </PageLink>
  )
}
