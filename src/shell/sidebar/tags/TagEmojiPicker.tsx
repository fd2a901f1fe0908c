import { type KeyboardEvent, useState } from 'react'
import { EmojiImage } from '../../../markdown/elements/EmojiImage.tsx'
import { inlineKey } from '../../../platform/inlinePosition.ts'
import { useCloseDialog } from '../../../stores/useCloseDialog.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { classes } from '../../../ui/controls/classes.ts'
import { TextField } from '../../../ui/controls/fields/TextField.tsx'
import { allEmoji, emojiCategories } from '../../../ui/emojiData.ts'
import { findEmoji } from '../../../ui/findEmoji.ts'
import { ListEnd } from './ListEnd.tsx'

const quickTagEmojis = ['📁', '💼', '💡', '📚', '🎯', '🚀', '❤️', '⭐', '🏠', '🧠', '📝', '🔖'].map(
  (native) => ({
    native,
    name: native,
  }),
)

/** Closes once the emoji is saved. */
export function TagEmojiPicker({ onPick }: { onPick: (emoji: string) => Promise<unknown> }) {
  const { t } = useTranslation()
  const closeDialog = useCloseDialog()
  const pick = (emoji: string) => void onPick(emoji).then(closeDialog)
  return (
    <div className="flex flex-col gap-4">
      <EmojiGrid emoji={quickTagEmojis} aria-label={t('suggestions')} className="grid-cols-6" onPick={pick} />
      <EmojiPicker onPick={pick} />
    </div>
  )
}

/** One category of emoji at a time, or the results of a search. */
export function EmojiPicker({ onPick }: { onPick: (emoji: string) => void }) {
  const { t } = useTranslation()
  const [search, setSearch] = useState('')
  const [category, setCategory] = useState(emojiCategories[0])
  const isSearching = search.trim() !== ''
  const shown = isSearching ? findEmoji(allEmoji, search) : (category?.emoji ?? [])
  const title = isSearching ? t('search-results') : t(`emoji-${category?.id}`)

  return (
    <div className="flex flex-col gap-2">
      <TextField
        enterKeyHint="search"
        autoComplete="off"
        aria-label={t('search-emoji')}
        placeholder={t('search-emoji')}
        value={search}
        onChange={(event) => setSearch(event.target.value)}
      />
      <div className="flex">
        {emojiCategories.map((one) => (
          <button
            key={one.id}
            type="button"
            className="emoji-button flex-1"
            aria-label={t(`emoji-${one.id}`)}
            title={t(`emoji-${one.id}`)}
            aria-pressed={!isSearching && one === category}
            onClick={() => {
              setSearch('')
              setCategory(one)
            }}
          >
            <EmojiImage emoji={one.emoji[0]?.native ?? ''} size={20} />
          </button>
        ))}
      </div>
      {shown.length === 0 && <p className="py-8 text-center text-muted">{t('no-emoji-found')}</p>}
      <EmojiGrid key={title} emoji={shown} aria-label={title} className="emoji-all" onPick={onPick} />
    </div>
  )
}

interface EmojiGridProps {
  emoji: readonly { native: string; name: string }[]
  onPick: (emoji: string) => void
  className?: string
  'aria-label': string
}

const columnsOf = (grid: Element) => getComputedStyle(grid).gridTemplateColumns.split(' ').length

/** The arrow keys move the focus: with Tab, there would be a thousand stops. */
function moveFocus(event: KeyboardEvent<HTMLElement>) {
  const { currentTarget: grid, target } = event
  const steps = new Map([
    ['ArrowLeft', -1],
    ['ArrowRight', 1],
    ['ArrowUp', -columnsOf(grid)],
    ['ArrowDown', columnsOf(grid)],
  ])
  const step = steps.get(inlineKey(event.key))
  if (!step || !(target instanceof HTMLButtonElement)) return
  event.preventDefault()
  const buttons = [...grid.querySelectorAll('button')]
  buttons[buttons.indexOf(target) + step]?.focus()
}

/** Drawing hundreds of pictures would keep those in view waiting, so further ones are rendered on scroll. */
const emojiPerStep = 120

function EmojiGrid({ emoji, onPick, className, ...rest }: EmojiGridProps) {
  const [limit, setLimit] = useState(emojiPerStep)
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset is for form fields
    <div role="group" className={classes('emoji-grid', className)} onKeyDown={moveFocus} {...rest}>
      {emoji.slice(0, limit).map(({ native, name }, index) => (
        <button
          key={native}
          type="button"
          className="emoji-button"
          tabIndex={index === 0 ? 0 : -1}
          aria-label={name}
          title={name}
          onClick={() => onPick(native)}
        >
          <EmojiImage emoji={native} size={24} />
        </button>
      ))}
      {limit < emoji.length && <ListEnd key={limit} onReach={() => setLimit(limit + emojiPerStep)} />}
    </div>
  )
}
