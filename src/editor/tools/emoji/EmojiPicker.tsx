import './emoji.css'
import { type KeyboardEvent, useEffect, useMemo, useRef, useState } from 'react'
import { EmojiImage } from '../../../markdown/elements/EmojiImage.tsx'
import { isForInputMethod } from '../../../platform/inputMethod.ts'
import { useScrollRest } from '../../../platform/useScrollRest.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { ControlTooltip } from '../../../ui/controls/floating/ControlTooltip.tsx'
import { allEmoji, emojiCategories } from '../../../ui/emojiData.ts'
import { findEmoji } from '../../../ui/findEmoji.ts'
import { EditorIcon, type EditorIconName } from '../../surface/EditorIcon.tsx'
import { moveInGrid } from '../toolbar/moveInGrid.ts'
import { frequentEmoji } from './frequentEmoji.ts'

export type Emoji = (typeof allEmoji)[number]

interface Section {
  id: string
  emoji: readonly Emoji[]
}

const icons: Record<string, EditorIconName> = {
  frequent: 'clock',
  people: 'emoji',
  nature: 'emoji-nature',
  foods: 'emoji-foods',
  activity: 'emoji-activity',
  places: 'emoji-places',
  objects: 'emoji-objects',
  symbols: 'emoji-symbols',
  flags: 'emoji-flags',
}

const perRow = 8
const buttonSize = 36
const headingSize = 32

const heightOf = ({ emoji }: Section) => headingSize + Math.ceil(emoji.length / perRow) * buttonSize

interface EmojiPickerProps {
  onSelect: (emoji: Emoji) => void
  autoFocus?: boolean
}

/** All emoji by category, the frequent ones first, with a search and a preview. */
export function EmojiPicker({ onSelect, autoFocus = true }: EmojiPickerProps) {
  const { t } = useTranslation()
  const [search, setSearch] = useState('')
  const [shown, setShown] = useState<Emoji>()
  const [top, setTop] = useState(0)
  const content = useRef<HTMLDivElement>(null)
  const [sections] = useState(allSections)
  const word = search.trim()
  const found = useMemo(() => (word ? findEmoji(allEmoji, word) : undefined), [word])
  const focused = found ? undefined : sections.findLast((section) => section.top <= top + 1)?.id

  const showSection = (sectionTop: number) => {
    setSearch('')
    setTop(sectionTop)
    // Once the search results are gone.
    requestAnimationFrame(() => content.current?.scrollTo({ top: sectionTop }))
  }
  return (
    <div className="emoji-panel">
      <EmojiPickerNavigation sections={sections} focused={focused} onSelect={showSection} />
      <EmojiPickerSearchBar
        search={search}
        setSearch={setSearch}
        autoFocus={autoFocus}
        onKeyDown={(event) => {
          if (isForInputMethod(event.nativeEvent)) return
          if (event.key !== 'ArrowDown' && event.key !== 'Enter') return
          // The text may get the focus now, and would get the key too.
          event.preventDefault()
          if (event.key === 'ArrowDown') content.current?.querySelector('button')?.focus()
          else if (found?.[0]) onSelect(found[0])
        }}
      />
      <EmojiPickerContent
        ref={content}
        sections={found ? [{ id: 'found', emoji: found, top: 0 }] : sections}
        top={found ? 0 : top}
        onScroll={setTop}
        onHover={setShown}
        onSelect={onSelect}
      />
      <div className="emoji-status" role="status">
        <EmojiStatus emoji={shown} hasFound={!found || found.length > 0} t={t} />
      </div>
    </div>
  )
}

interface PlacedSection extends Section {
  /** Pixels above it. */
  top: number
}

function allSections(): PlacedSection[] {
  const frequent = frequentEmoji().flatMap((id) => allEmoji.find((emoji) => emoji.id === id) ?? [])
  let top = 0
  return [{ id: 'frequent', emoji: frequent }, ...emojiCategories].map((section) => {
    const placed = { ...section, top }
    top += heightOf(section)
    return placed
  })
}

interface EmojiPickerNavigationProps {
  sections: readonly PlacedSection[]
  focused: string | undefined
  onSelect: (top: number) => void
}

function EmojiPickerNavigation({ sections, focused, onSelect }: EmojiPickerNavigationProps) {
  const { t } = useTranslation()
  return (
    <nav className="emoji-navigation">
      {sections.map(({ id, top }) => (
        <button
          key={id}
          type="button"
          aria-label={t(`emoji-${id}`)}
          aria-current={id === focused || undefined}
          onClick={() => onSelect(top)}
        >
          <EditorIcon name={icons[id] ?? 'emoji'} width={18} />
          <ControlTooltip delay={500} side="bottom">
            {t(`emoji-${id}`)}
          </ControlTooltip>
        </button>
      ))}
    </nav>
  )
}

interface EmojiPickerSearchBarProps {
  search: string
  setSearch: (search: string) => void
  autoFocus: boolean
  onKeyDown: (event: KeyboardEvent) => void
}

function EmojiPickerSearchBar({ search, setSearch, autoFocus, onKeyDown }: EmojiPickerSearchBarProps) {
  const { t } = useTranslation()
  const field = useRef<HTMLInputElement>(null)
  useEffect(() => {
    // The panel is not positioned yet, and scrolling to it would move the page.
    if (autoFocus) field.current?.focus({ preventScroll: true })
  }, [autoFocus])
  return (
    <div className="emoji-search">
      <EditorIcon name="search" />
      <input
        ref={field}
        type="text"
        autoComplete="off"
        enterKeyHint="search"
        aria-label={t('search')}
        placeholder={t('search-all-emoji')}
        value={search}
        onChange={({ target }) => setSearch(target.value)}
        onKeyDown={onKeyDown}
      />
      {search && (
        <button type="button" title={t('clear')} aria-label={t('clear')} onClick={() => setSearch('')}>
          <EditorIcon name="close" />
        </button>
      )}
    </div>
  )
}

interface EmojiPickerContentProps {
  ref: React.RefObject<HTMLDivElement | null>
  sections: readonly PlacedSection[]
  /** The pixels that are scrolled out. */
  top: number
  onScroll: (top: number) => void
  onHover: (emoji: Emoji | undefined) => void
  onSelect: (emoji: Emoji) => void
}

/** About the height of the list. As much is drawn before it and after it. */
const nearby = 200

function EmojiPickerContent({ ref, sections, top, onScroll, onHover, onSelect }: EmojiPickerContentProps) {
  const { t } = useTranslation()
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the keys come from the buttons inside
    <div
      ref={ref}
      className="emoji-content"
      onKeyDown={moveInGrid}
      onScroll={({ currentTarget }) => onScroll(currentTarget.scrollTop)}
    >
      {sections.map((section) => {
        const { id, emoji } = section
        const rowAt = (height: number) =>
          Math.max(0, Math.floor((height - section.top - headingSize) / buttonSize))
        const before = rowAt(top - nearby)
        const near = emoji.slice(before * perRow, rowAt(top + 2 * nearby) * perRow)
        const name = id === 'found' ? t('search-results') : t(`emoji-${id}`)
        return (
          <section key={id} aria-label={name} style={{ height: heightOf(section) }}>
            <h3>{name}</h3>
            {before > 0 && <span style={{ gridColumn: '1 / -1', gridRow: `span ${before}` }} />}
            {near.map((one) => (
              <EmojiButton key={one.id} emoji={one} onHover={onHover} onSelect={onSelect} />
            ))}
          </section>
        )
      })}
    </div>
  )
}

interface EmojiButtonProps extends Pick<EmojiPickerContentProps, 'onHover' | 'onSelect'> {
  emoji: Emoji
}

/** The pictures of rows that people scroll past would hold up the page: these show characters. */
const EmojiButton = ({ emoji, onHover, onSelect }: EmojiButtonProps) => (
  <button
    type="button"
    tabIndex={-1}
    aria-label={emoji.native}
    className="emoji-choice"
    onClick={() => onSelect(emoji)}
    onPointerEnter={() => onHover(emoji)}
    onPointerLeave={() => onHover(undefined)}
    onFocus={() => onHover(emoji)}
    onBlur={() => onHover(undefined)}
  >
    {useScrollRest() ? (
      <EmojiImage emoji={emoji.native} size={25} />
    ) : (
      <span className="emoji">{emoji.native}</span>
    )}
  </button>
)

interface EmojiStatusProps {
  emoji: Emoji | undefined
  hasFound: boolean
  t: (key: string) => string
}

function EmojiStatus({ emoji, hasFound, t }: EmojiStatusProps) {
  if (!hasFound) {
    return <StatusLine emoji="😢" title={t('no-emoji-title')} text={t('no-emoji-text')} />
  }
  if (emoji) return <StatusLine emoji={emoji.native} title={emoji.name} text={`:${emoji.id}:`} />
  return <StatusLine emoji="☝️" title={t('pick-emoji')} />
}

const StatusLine = ({ emoji, title, text }: { emoji: string; title: string; text?: string }) => (
  <>
    <EmojiImage emoji={emoji} size={30} />
    <div>
      <strong>{title}</strong>
      {text && <small>{text}</small>}
    </div>
  </>
)
