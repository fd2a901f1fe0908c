import './card.css'
import { observer } from 'mobx-react-lite'
import type { MouseEvent, ReactNode } from 'react'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { longestTitle } from '../../contracts/notes/noteTitle.ts'
import { startOfText } from '../../contracts/startOfText.ts'
import { idleTime } from '../../platform/idleTime.ts'
import { opensNewTab } from '../../platform/opensNewTab.ts'
import { QuenzoEditor } from '../../screens/editorPreload.ts'
import { FullscreenEditor } from '../../screens/fullscreenPreload.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { classes } from '../../ui/controls/classes.ts'
import { PageLink } from '../../ui/controls/PageLink.tsx'
import { onDemand } from '../../ui/onDemand.tsx'
import { ArticleCardBody } from '../article/ArticleCardBody.tsx'
import { areCommentsOpen, openComments } from '../comments/noteComments.ts'
import { openNoteMenu, selectNote } from '../menu/noteMenu.ts'
import { feedConfig } from '../view/feedConfig.ts'
import { type CardNote, cardNote } from './cardNote.ts'
import { editNote, isForControl } from './editNote.ts'
import { NoteCardBody } from './NoteCardBody.tsx'
import { NoteCardFooter } from './NoteCardFooter.tsx'
import { type CardAccount, NoteCardHeader } from './NoteCardHeader.tsx'
import { openInFullscreen } from './openInFullscreen.ts'
import { UnsentMark } from './UnsentMark.tsx'

const SelectionOverlay = onDemand(
  async () => (await import('../selection/SelectionOverlay.tsx')).SelectionOverlay,
)

const CommentList = onDemand(async () => (await import('../comments/CommentList.tsx')).CommentList)

interface QuenzoCardProps {
  quenzoItem: LegacyNote
  /** Somebody else's note, which is read-only. */
  isShareMode?: boolean
  /** Who wrote it. */
  account?: CardAccount
  /** Has a transparent background. */
  glassEffect?: boolean
  /** Shows the note as an article regardless of its length. */
  forceBlog?: boolean
  /** Fills its cell in a row of equal height. */
  equalHeight?: boolean
  /** Articles without an image get a generated cover. */
  showAutoArticleCover?: boolean
  className?: string
  /** For a single card: larger, and not collapsed. */
  defaultExpanded?: boolean
}

/** One note, wherever notes are listed. */
export const QuenzoCard = observer(function QuenzoCard({
  quenzoItem,
  isShareMode = false,
  account,
  glassEffect = false,
  forceBlog = false,
  equalHeight = false,
  showAutoArticleCover = true,
  className,
  defaultExpanded = false,
}: QuenzoCardProps) {
  const config = feedConfig()
  const isSelecting = RootStore.Get(QuenzoStore).isMultiSelectMode
  const isSharePage = window.location.pathname.includes('/share/')
  const note = cardNote(quenzoItem, { forceBlog, isSharePage, config })
  const showsComments = config?.isHideCommentInCard === false && note._count.comments > 0
  const hasOpenComments = !note.isBlog && !isShareMode && areCommentsOpen(note.id, showsComments)

  function openMenu(event: MouseEvent) {
    event.preventDefault()
    event.stopPropagation()
    if (note.isOnItsWay) return
    selectNote(note)
    openNoteMenu({ x: event.clientX, y: event.clientY }, event.currentTarget)
  }

  function edit(event: MouseEvent) {
    if (isForControl(event)) return
    if (note.isOffline) openMenu(event)
    else editNote(note)
  }

  const Link = isShareMode || note.isOffline ? PublicArticleLink : ArticleLink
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
    <div
      data-note-card-id={note.id}
      className={classes(equalHeight && !hasOpenComments && 'h-full', isSelecting && 'relative') || undefined}
    >
      <article
        aria-label={startOfText(note.title, longestTitle)}
        inert={isSelecting}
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
          account={account}
          isExpanded={defaultExpanded}
        />
        {note.isBlog ? <Link note={note}>{body}</Link> : body}
        <NoteCardFooter
          quenzoItem={note}
          isShareMode={isShareMode}
          commentsExpanded={hasOpenComments}
          onCommentClick={() => openComments(note, note.isBlog, hasOpenComments)}
        >
          {!isShareMode && <UnsentMark note={note} />}
        </NoteCardFooter>
        {hasOpenComments && (
          // Without the last comment, the card would close the panel in which somebody may be writing.
          <CommentList quenzoItem={note} onDelete={() => openComments(note, false, false)} />
        )}
      </article>
      {isSelecting && !isShareMode && !note.isOffline && <SelectionOverlay id={note.id} title={note.title} />}
    </div>
  )
})

/**
 * The body of an article's card as a link. Its hit area covers the whole card below the other controls (see card.css).
 * It opens the article in fullscreen, and on its own page in a new tab.
 */
function ArticleLink({ note, children }: { note: CardNote; children: ReactNode }) {
  const open = (event: MouseEvent) => {
    if (opensNewTab(event)) return
    event.preventDefault()
    openInFullscreen(note)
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

/** Somebody else's article opens on the page that they share. */
function PublicArticleLink({ note, children }: { note: CardNote; children: ReactNode }) {
  const { title, shareEncryptedUrl: token, originURL = window.location.origin } = note
  if (!token) return children
  return (
    <a
      href={`${originURL}/share/${encodeURIComponent(token)}`}
      className="note-card-link"
      aria-label={title}
      target="_blank"
      rel="noopener noreferrer"
    >
      {children}
    </a>
  )
}

async function preload() {
  // The pointer also passes over articles while people scroll.
  await idleTime()
  await Promise.all([FullscreenEditor.whenLoaded(), QuenzoEditor.whenLoaded()])
}
