import './fullscreen.css'
import { observer } from 'mobx-react-lite'
import { type MouseEvent, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react'
import { currentDraft } from '../../composer/drafts/draftsSetAside.ts'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { noteTitle } from '../../contracts/notes/noteTitle.ts'
import { editorHandles, focusText } from '../../editor/surface/caret/focusLastEditor.ts'
import { keepInView } from '../../editor/surface/keepInView.ts'
import { EditorOverlay } from '../../editor/surface/overlay/EditorOverlay.tsx'
import { notePath } from '../../markdown/elements/notePath.ts'
import { headingOutline } from '../../markdown/outline/headingOutline.ts'
import { OutlinePanel } from '../../markdown/outline/OutlinePanel.tsx'
import { hasUnsentFiles } from '../../notes/card/unsentWords.ts'
import { NoteComments } from '../../notes/comments/NoteComments.tsx'
import { EditorWithSpinner } from '../../notes/dialogs/EditorWithSpinner.tsx'
import { useFreshNote } from '../../notes/dialogs/useFreshNote.ts'
import { useUnsentMessage } from '../../notes/dialogs/useUnsentMessage.ts'
import { restoredNotes } from '../../notes/history/restoreNoteVersion.ts'
import { useDocumentMenuActions } from '../../notes/menu/useDocumentMenuActions.ts'
import { opensNewTab } from '../../platform/opensNewTab.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { navigate } from '../../transport/navigate.ts'
import { useLeaveWithPage } from '../../ui/controls/back/useLeaveWithPage.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { editedText, findScrollRegion, startsBelow } from './headingElements.ts'

interface FullscreenEditorProps {
  quenzoItem: LegacyNote
  isOpen: boolean
  onClose: () => void
  startInEdit?: boolean
  /** Begins at the comments below the text. */
  scrollToComments?: boolean
}

/** One note in fullscreen, for reading and editing. */
export const FullscreenEditor = observer(function FullscreenEditor({
  isOpen,
  ...props
}: FullscreenEditorProps) {
  const { id } = props.quenzoItem
  // After a version was restored, the editor must load the note anew.
  return isOpen && <OpenEditor key={`${id} ${restoredNotes.get(id) ?? 0}`} {...props} />
})

function OpenEditor({
  quenzoItem,
  onClose,
  startInEdit = false,
  scrollToComments = false,
}: Omit<FullscreenEditorProps, 'isOpen'>) {
  const isPhone = !useMediaQuery(wideScreen)
  const [isFullscreen, setFullscreen] = useState(true)
  // Read-only, what was never sent would look as if it was saved: it opens with the button that sends it.
  const [isEditing, setEditing] = useState(
    () => startInEdit || isPhone || currentDraft(quenzoItem.id) !== undefined || hasUnsentFiles(quenzoItem),
  )
  // On a phone, the keyboard would cover what people open to read.
  const [takesFocus] = useState(isEditing && !isPhone)
  const { note, revision, isLoading, isLatest } = useFreshNote(quenzoItem, isEditing)
  useUnsentMessage(note)
  const { id, title, content } = note
  const documentMenuActions = useDocumentMenuActions(quenzoItem, onClose)
  useOpenAttribute()
  useLeaveWithPage(onClose)

  const place = useRef<ReadingPlace>(undefined)
  const enterEdit = () => {
    place.current = findPlace()
    setEditing(true)
  }
  useLayoutEffect(() => {
    if (!isEditing || !place.current) return
    // Somebody may be typing when the latest version arrives.
    const isRemounted = place.current.text !== findText()
    if (isLoading || isRemounted) focusPlace(place.current)
  }, [isEditing, isLoading])

  /** A link to another note would load the whole application anew. */
  const openLinkedNote = (click: MouseEvent) => {
    const link = click.target instanceof Element && click.target.closest<HTMLAnchorElement>('a[href]')
    const path = link && !link.isContentEditable && notePath(link.href)
    if (!path || opensNewTab(click)) return
    click.preventDefault()
    click.stopPropagation()
    navigate(path)
  }

  return (
    <EditorOverlay
      active
      portal
      presentation={isPhone || isFullscreen ? 'fullscreen' : 'dialog'}
      label={noteTitle(title, content)}
      onDismiss={onClose}
      onClickCapture={openLinkedNote}
      onKeyDown={(event) => {
        if (isEditing || !isEditKey(event)) return
        event.preventDefault()
        enterEdit()
      }}
    >
      <NoteOutline noteId={id} content={content} visible={!isPhone && isFullscreen} />
      <EditorWithSpinner
        // Most cards are up to date: the editor only remounts if the service has a newer version.
        key={revision}
        mode="edit"
        note={note}
        documentMenuActions={documentMenuActions}
        isLatest={isLatest}
        showTopToolbar
        fullscreen={isPhone || isFullscreen}
        onFullscreenChange={isPhone ? onClose : setFullscreen}
        readOnly={!isEditing}
        autoFocus={takesFocus}
        beginning={scrollToComments ? undefined : 'written-or-start'}
        onEnterEdit={enterEdit}
        onClose={onClose}
        onDismiss={onClose}
        onSended={onClose}
        afterContent={<NoteComments note={note} isWanted={scrollToComments && !isLoading} />}
        topActions={!isPhone && <CloseButton onClick={onClose} />}
      />
    </EditorOverlay>
  )
}

function CloseButton({ onClick }: { onClick: () => void }) {
  const { t } = useTranslation()
  return (
    <IconButton icon="tabler:x" aria-label={t('close')} tooltip={<>{t('close')} · ESC</>} onClick={onClick} />
  )
}

/** Sets an attribute for styles of the page behind. */
function useOpenAttribute() {
  useEffect(() => {
    const { dataset } = document.documentElement
    dataset.documentEditorOpen = 'true'
    return () => {
      delete dataset.documentEditorOpen
    }
  }, [])
}

/** Sending a comment closes its field, and the next one, typed too early, would go on in the note. */
const fields = 'input, textarea, select, [contenteditable="true"], .note-comments'

/** The shortcut E, unless it is typed into a field. */
const isEditKey = ({ key, metaKey, ctrlKey, altKey, target }: KeyboardEvent): boolean =>
  key.toLowerCase() === 'e' &&
  !metaKey &&
  !ctrlKey &&
  !altKey &&
  !(target instanceof Element && target.closest(fields))

const findText = () => findScrollRegion()?.querySelector<HTMLElement>('[data-slate-editor]')

const blocksOf = (text: Element) => [...text.querySelectorAll('[data-block-id]')]

/** The block where the selected words begin, or the one with the caret if that is in view. */
function findSelectedBlock(): Element | undefined {
  const selection = window.getSelection()
  const text = selection && findText()
  const selected = text && blocksOf(text).find((block) => selection.containsNode(block, true))
  return selected && (!selection.isCollapsed || isInView(selected)) ? selected : undefined
}

function isInView(block: Element): boolean {
  const { top, bottom } = block.getBoundingClientRect()
  const view = findScrollRegion()?.getBoundingClientRect()
  return view !== undefined && bottom > view.top && top < view.bottom
}

/** The first block whose start is in view. */
function findVisibleBlock(): Element | undefined {
  const [region, text] = [findScrollRegion(), findText()]
  if (!region || !text) return undefined
  // Below the toolbar, which covers the text.
  const top =
    region.getBoundingClientRect().top + (Number.parseFloat(getComputedStyle(region).scrollPaddingTop) || 0)
  const blocks = blocksOf(text)
  return blocks.find((block) => startsBelow(block, top)) ?? blocks.at(-1)
}

interface ReadingPlace {
  text: Element | null | undefined
  /** That of the selected words, or else the first visible one. */
  block: Element | undefined
  words: string | undefined
  /** Its distance from the top of the window. */
  top: number
}

function findPlace(): ReadingPlace {
  const block = findSelectedBlock() ?? findVisibleBlock()
  return { text: findText(), block, words: block?.textContent, top: block?.getBoundingClientRect().top ?? 0 }
}

/**
 * Puts the caret where somebody was reading, since the first key press would scroll a long text away elsewhere. The words
 * stay where they are, although there is less space between blocks for writing than for reading.
 */
function focusPlace({ block, words, top }: ReadingPlace) {
  const [region, text] = [findScrollRegion(), findText()]
  if (!region || !text) return
  if (!block?.isConnected) editorHandles.get(text)?.parseAll()
  // A newer version of the note may replace the text at any time.
  const find = () =>
    block?.isConnected ? block : blocksOf(findText() ?? text).find(({ textContent }) => textContent === words)
  keepInView(find, { region, top })
  // Selected words stay selected.
  if (findSelectedBlock()) text.focus({ preventScroll: true })
  else focusText(text, find() ?? findVisibleBlock())
}

/** Room for the panel beside a text of 720 px. */
const roomBesideText = '(width >= 1296px)'

interface NoteOutlineProps {
  noteId: string
  /** Markdown. */
  content: string
  visible: boolean
}

/** The outline beside the text, for notes with at least two headings. */
export const NoteOutline = observer(function NoteOutline({ noteId, content, visible }: NoteOutlineProps) {
  const hasRoom = useMediaQuery(roomBesideText)
  const draft = currentDraft(noteId)?.content || content
  const headings = useMemo(() => headingOutline(draft), [draft])
  return visible && hasRoom && headings.length > 1 && <OutlinePanel headings={headings} text={editedText} />
})
