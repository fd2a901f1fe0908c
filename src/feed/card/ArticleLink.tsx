import type { MouseEvent, ReactNode } from 'react'
import { idleTime } from '../../platform/idleTime.ts'
import { QuenzoEditor } from '../../screens/editorPreload.ts'
import { FullscreenEditor } from '../../screens/fullscreenPreload.ts'
import { isForAnotherTab, PageLink } from '../../ui/controls/PageLink.tsx'
import { openFullscreenNote } from '../fullscreen/openFullscreenNote.ts'
import type { CardNote } from './cardNote.ts'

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
export function ArticleLink({ note, children }: { note: CardNote; children: ReactNode }) {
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
