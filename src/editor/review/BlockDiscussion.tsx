/*
 * Shows a badge with a count beside blocks that have comments or suggestions, and one popover with
 * the cards of a block. The index of the document supplies the items, useBlockPositions their
 * places on the page, and the plugins' options the active ids. Which card is open is worked out on
 * each render from the draft, the active ids and the clicked badge, in that order, so closing has
 * to reset all of these. A rule in a style element marks the words that are active or under the
 * pointer.
 */
import { type PlateEditor, useEditorRef, usePluginOption } from 'platejs/react'
import { useEffect, useState, useSyncExternalStore } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Popover, PopoverContent } from '../../ui/controls/floating/Popover.tsx'
import { draftKey } from '../marks/comments/commentMarks.ts'
import { CommentPlugin, DiscussionPlugin } from '../marks/comments/discussionPlugins.ts'
import { SuggestionPlugin } from '../marks/suggestions/SuggestionPlugin.ts'
import { syncSelection } from '../surface/caret/syncSelection.ts'
import { EditorIcon } from '../surface/EditorIcon.tsx'
import { watchEditor } from '../surface/selectionState.ts'
import { takeFocusRequest } from '../writing/commenting/focusCard.ts'
import { removeDraft } from '../writing/commenting/threadOperations.ts'
import { BlockCommentsCard } from './BlockCommentsCard.tsx'
import { BlockSuggestionCard } from './BlockSuggestionCard.tsx'
import { type BlockItems, findSuggestion, getBlockDiscussionIndex } from './blockDiscussionIndex.ts'
import { CommentCreateForm } from './CommentCreateForm.tsx'
import { useBlockPositions } from './useBlockPositions.ts'
import { useFocusReturn } from './useFocusReturn.ts'

/** The number of comments and suggestions beside each block that has some, and the card that is open. */
export function BlockDiscussion() {
  const editor = useEditorRef()
  const discussions = usePluginOption(DiscussionPlugin, 'discussions')
  // React compares the results by identity, so getBlockDiscussionIndex has to return the same
  // array as long as nothing has changed. A new one for each call would render without end.
  const items = useSyncExternalStore(
    (listener) => watchEditor(editor, listener),
    () => getBlockDiscussionIndex(editor),
  )
  const activeId = usePluginOption(CommentPlugin, 'activeId')
  const activeSuggestion = usePluginOption(SuggestionPlugin, 'activeId')
  const commentingBlock = usePluginOption(CommentPlugin, 'commentingBlock')
  // By its id: where a paragraph is removed, the next one takes its position, and a second click would decide on that.
  const [openBlock, setOpenBlock] = useState<unknown>(null)
  const positions = useBlockPositions(editor, items)
  // Stands below the hooks, which React needs in the same number and order in each render.
  if (items.length === 0) return null

  const idOf = ({ block }: BlockItems) => editor.children[block]?.id
  const isDrafting = activeId === draftKey
  const hasActive = ({ discussions, suggestions }: BlockItems) =>
    discussions.includes(activeId ?? '') || suggestions.includes(activeSuggestion ?? '')
  // A draft wins, preferably in the block where commenting began. Next comes the item with the
  // active thread or suggestion, then the one whose badge was clicked. If a thread in the third
  // block is active and the badge of the first was clicked, the third is open.
  const open = isDrafting
    ? (items.find(({ block, hasDraft }) => hasDraft && block === commentingBlock?.[0]) ??
      items.find(({ hasDraft }) => hasDraft))
    : (items.find(hasActive) ?? items.find((item) => idOf(item) === openBlock))
  // Resets all that can keep a card open. If one of the active ids stayed, `open` would find its
  // item again in the next render.
  const close = () => {
    syncSelection(editor)
    if (isDrafting) removeDraft(editor)
    editor.setOption(CommentPlugin, 'activeId', null)
    editor.setOption(SuggestionPlugin, 'activeId', null)
    setOpenBlock(null)
  }
  // A block that has just a draft gets a card, but no badge.
  const badges = items.filter((item) => item.discussions.length + item.suggestions.length > 0)
  return (
    <div
      className="discussion-badges"
      data-discussions={discussions.length}
      data-has-badges={badges.length > 0 || undefined}
    >
      <ActiveStyle />
      {badges.map((item) => {
        const top = positions.get(item.block)
        if (top === undefined) return null
        return (
          <DiscussionBadge
            key={item.block}
            item={item}
            top={top}
            isOpen={open === item}
            onClick={() => (open === item ? close() : setOpenBlock(idOf(item)))}
          />
        )
      })}
      {open && (
        <DiscussionPopover
          key={isDrafting ? draftKey : open.block}
          item={open}
          isDrafting={isDrafting}
          active={hasActive(open) ? { thread: activeId, suggestion: activeSuggestion } : undefined}
          onClose={close}
        />
      )}
    </div>
  )
}

interface DiscussionBadgeProps {
  item: BlockItems
  top: number
  isOpen: boolean
  onClick: () => void
}

function DiscussionBadge({ item, top, isOpen, onClick }: DiscussionBadgeProps) {
  const { t } = useTranslation()
  const { block, discussions, suggestions } = item
  const count = discussions.length + suggestions.length
  // Two threads and one suggestion give the `discussion` icon and the number 3.
  const icon = suggestions.length === 0 ? 'message' : discussions.length === 0 ? 'suggestion' : 'discussion'
  return (
    <button
      type="button"
      className="discussion-badge"
      data-block={block}
      style={{ top }}
      aria-label={t('comments-and-suggestions', { count })}
      aria-expanded={isOpen}
      // A press beside the card would close it, and the click open it again.
      onPointerDown={(event) => isOpen && event.stopPropagation()}
      onMouseDown={(event) => event.preventDefault()}
      onClick={onClick}
    >
      <EditorIcon name={icon} width={14} />
      {count}
    </button>
  )
}

interface DiscussionPopoverProps {
  item: BlockItems
  isDrafting: boolean
  /**
   * If it is undefined, all cards of the block are shown, otherwise just the ones it names.
   */
  active?: { thread: string | null; suggestion: string | null }
  onClose: () => void
}

function DiscussionPopover({ item, isDrafting, active, onClose }: DiscussionPopoverProps) {
  const { t } = useTranslation()
  const editor = useEditorRef()
  const popup = useFocusReturn<HTMLDivElement>()
  // The outer function runs once, so the anchor stays the same function and keeps the item and ids
  // of the first render. The element itself is looked up anew with each call. Another block, or
  // the change to or from a draft, gives the popover a new key and so a new anchor.
  const [anchor] = useState(() => () => findAnchorElement(editor, item, isDrafting, active))
  // Has no dependencies and so runs after each render, which lets a request for the focus be met
  // while the card is open already. A frame that still waits is cancelled first.
  useEffect(() => {
    // The portal mounts in the next frame.
    const frame = requestAnimationFrame(() => {
      if (takeFocusRequest(editor))
        popup.current?.querySelector<HTMLElement>('button, [contenteditable]')?.focus()
    })
    return () => cancelAnimationFrame(frame)
  })
  return (
    <Popover
      open
      onOpenChange={(_, details) => {
        if (details?.reason === 'escape-key') onClose()
        // A press elsewhere goes on. It would place no caret in words that are rendered again meanwhile.
        else requestAnimationFrame(onClose)
      }}
    >
      <PopoverContent
        ref={popup}
        anchor={anchor}
        side="bottom"
        className="discussion-popover"
        aria-label={t('comment')}
        initialFocus={false}
        finalFocus={false}
      >
        {isDrafting ? <CommentCreateForm focusOnMount /> : <Cards item={item} active={active} />}
      </PopoverContent>
    </Popover>
  )
}

function Cards({ item, active }: Pick<DiscussionPopoverProps, 'item' | 'active'>) {
  const editor = useEditorRef()
  const discussions = usePluginOption(DiscussionPlugin, 'discussions')
  // A suggestion changes while somebody writes on.
  useSyncExternalStore(
    (listener) => watchEditor(editor, listener),
    () => editor.children,
  )
  // With threads a and b in the block and a active, a alone is left. If just a suggestion is
  // active, `active.thread` is null and no thread matches.
  const threads = discussions
    .filter(({ id }) => item.discussions.includes(id) && (!active || id === active.thread))
    .map((discussion) => ({ createdAt: discussion.createdAt, discussion, suggestion: undefined }))
  // An id for which no suggestion is found is dropped by the empty array.
  const suggestions = item.suggestions
    .filter((id) => !active || id === active.suggestion)
    .flatMap((id) => findSuggestion(editor, id) ?? [])
    .map((suggestion) => ({ createdAt: suggestion.createdAt, suggestion, discussion: undefined }))
  // Oldest first. Sorting is stable, so of two with the same time the suggestion comes before the
  // thread.
  const cards = [...suggestions, ...threads].toSorted(
    (one, other) => one.createdAt.getTime() - other.createdAt.getTime(),
  )
  return cards.map(({ discussion, suggestion }, index) => {
    const isLast = index === cards.length - 1
    return discussion ? (
      <BlockCommentsCard key={discussion.id} discussion={discussion} isLast={isLast} />
    ) : (
      <BlockSuggestionCard
        key={suggestion.suggestionId}
        suggestion={suggestion}
        idx={index}
        isLast={isLast}
      />
    )
  })
}

/** Colours the words of the open thread and of the one under the pointer: all of them, by one rule. */
function ActiveStyle() {
  const threads = [usePluginOption(CommentPlugin, 'activeId'), usePluginOption(CommentPlugin, 'hoverId')]
  const suggestions = [
    usePluginOption(SuggestionPlugin, 'activeId'),
    usePluginOption(SuggestionPlugin, 'hoverId'),
  ]
  // An element can list several comment ids, separated by spaces, and `~=` matches one of them.
  // The id of a suggestion has to be the whole value. CSS.escape keeps a quote in an id from
  // ending the string.
  const selectors = [
    ...threads.flatMap((id) => (id ? [`[data-comments~="${CSS.escape(id)}"]`] : [])),
    ...suggestions.flatMap((id) => (id ? [`[data-suggestion="${CSS.escape(id)}"]`] : [])),
  ]
  return selectors.length > 0 && <style>{`${selectors.join()}{--is-active:1}`}</style>
}

/** The suggested text, the words of the draft or of the thread, or else the number beside the block. */
function findAnchorElement(
  editor: PlateEditor,
  { block, discussions, suggestions }: BlockItems,
  isDrafting: boolean,
  active: DiscussionPopoverProps['active'],
): Element | null {
  const surface = editor.api.toDOMNode(editor)
  const badge = surface?.parentElement?.querySelector(`.discussion-badge[data-block="${block}"]`)
  const suggestion = suggestions.find((id) => id === active?.suggestion)
  const thread = discussions.find((id) => id === active?.thread)
  // A suggestion comes before the draft, and the draft before a thread. If nothing is active and
  // there is no draft, no selector results and the badge is taken.
  const selector =
    (suggestion && `[data-suggestion="${CSS.escape(suggestion)}"]`) ||
    (isDrafting && '[data-draft]') ||
    (thread && `[data-comments~="${CSS.escape(thread)}"]`)
  // A selector that matches nothing leads to the badge as well, then to the element of the editor,
  // and to null without that.
  return (selector && surface?.querySelector(selector)) || badge || surface || null
}
