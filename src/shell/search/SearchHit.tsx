import { type RefObject, useMemo, useRef } from 'react'
import type { Note } from '../../contracts/notes/note.ts'
import { startOfText } from '../../contracts/startOfText.ts'
import { mediaQuery, touchScreen } from '../../platform/useMediaQuery.ts'
import { formatDay } from '../../texts/dates/formatDay.ts'
import { ownDirection } from '../../texts/ownDirection.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { DropdownMenu, DropdownMenuContent, DropdownMenuItem } from '../../ui/controls/menus/DropdownMenu.tsx'
import { MenuItemLabel } from '../../ui/controls/menus/MenuItemLabel.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { noteTexts, searchSnippet, splitHighlights } from './noteHits.ts'
import { type SearchResult, searchResultTime } from './searchResults.ts'
import { useHitActions } from './useNoteSearch.ts'

interface SearchHitProps {
  id: string
  /** The search field, which handles the keys. */
  field: RefObject<HTMLInputElement | null>
  result: SearchResult
  query: string
  isCurrent: boolean
  onSelect: () => void
  onOpen: () => void
  isMenuOpen: boolean
  onMenuOpenChange: (isOpen: boolean) => void
}

/** More than one line shows. An untitled note is titled by its first line, which may be a long paragraph. */
const longestTitle = 200

export function SearchHit(props: SearchHitProps) {
  const { id, field, result, query, isCurrent, onSelect, onOpen, isMenuOpen, onMenuOpenChange } = props
  const { t } = useTranslation()
  const untitled = t('untitled')
  // Memoized: every hit re-renders on each key, and a note may be long.
  const { title, text, repeated } = useMemo(() => textsOf(result, untitled), [result, untitled])
  const direction = useMemo(() => ownDirection(`${title} ${text}`), [title, text])
  const snippet = useMemo(() => searchSnippet(text, query, repeated), [text, query, repeated])
  return (
    // Not `onPointerEnter`: a row that scrolls under a resting pointer must stay unselected.
    <div
      className="search-hit"
      data-current={isCurrent || undefined}
      onPointerMove={isCurrent ? undefined : onSelect}
    >
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: the search field handles the keys */}
      {/* biome-ignore lint/a11y/useFocusableInteractive: the focus stays in the search field */}
      <div id={id} role="option" aria-selected={isCurrent} className="search-hit-text" onClick={onOpen}>
        <p className="search-hit-title" dir={direction}>
          <HighlightedText text={startOfText(title, longestTitle)} query={query} />
          {result.kind === 'note' && result.value.isTop && (
            <Icon icon="lets-icons:pin" width={14} className="ms-1 inline text-pin" />
          )}
        </p>
        <p className="search-hit-snippet" dir={direction}>
          <bdi className="search-hit-day">{formatDay(new Date(searchResultTime(result)), 'day')}</bdi>{' '}
          <HighlightedText text={snippet} query={query} />
        </p>
      </div>
      {result.kind === 'note' && (
        <NoteActions
          field={field}
          note={result.value}
          isOpen={isMenuOpen}
          onOpenChange={onMenuOpenChange}
          onFocus={onSelect}
        />
      )}
    </div>
  )
}

interface HitTexts {
  title: string
  text: string
  /** How much of the text the title repeats. */
  repeated?: number
}

function textsOf({ kind, value }: SearchResult, untitled: string): HitTexts {
  if (kind === 'note') return noteTexts(value, untitled)
  if (kind === 'app') return { title: value.title || untitled, text: value.content.text }
  return { title: value.name, text: [value.folderPath, value.mime].filter(Boolean).join(' · ') }
}

const isTouch = mediaQuery(touchScreen)

interface NoteActionsProps extends Pick<SearchHitProps, 'field'> {
  note: Note
  isOpen: boolean
  onOpenChange: (isOpen: boolean) => void
  onFocus: () => void
}

function NoteActions({ field, note, isOpen, onOpenChange, onFocus }: NoteActionsProps) {
  const { t } = useTranslation()
  const button = useRef<HTMLButtonElement>(null)
  const { togglePin, trash } = useHitActions()
  // The mutation cache has already reported it.
  const ignoreError = () => {}
  return (
    <>
      <button
        ref={button}
        type="button"
        className="search-hit-more"
        aria-label={t('note-actions')}
        aria-haspopup="menu"
        aria-expanded={isOpen}
        onFocus={onFocus}
        onClick={() => onOpenChange(!isOpen)}
      >
        <Icon icon="tabler:dots" width={18} />
      </button>
      {isOpen && (
        <DropdownMenu open onOpenChange={onOpenChange}>
          <DropdownMenuContent
            anchor={button}
            align="end"
            // The button of a deleted note is gone, and the arrow keys would do nothing. A keyboard on the screen would hide the results.
            finalFocus={() => (isTouch.matches() ? null : field.current)}
          >
            <DropdownMenuItem onClick={() => void togglePin(note).catch(ignoreError)}>
              <MenuItemLabel
                icon={<Icon icon="lets-icons:pin" width={18} />}
                label={t(note.isTop ? 'unpin' : 'pin')}
              />
            </DropdownMenuItem>
            <DropdownMenuItem variant="destructive" onClick={() => void trash(note)}>
              <MenuItemLabel icon={<Icon icon="hugeicons:delete-02" width={18} />} label={t('delete')} />
            </DropdownMenuItem>
          </DropdownMenuContent>
        </DropdownMenu>
      )}
    </>
  )
}

export const HighlightedText = ({ text, query }: { text: string; query: string }) =>
  splitHighlights(text, query).map((run, index) =>
    // biome-ignore lint/suspicious/noArrayIndexKey: runs have no identity
    run.highlighted ? <mark key={index}>{run.text}</mark> : run.text,
  )
