import { useState } from 'react'
import { useTranslation } from '../../../../../texts/useTranslation.ts'
import { TextField } from '../../../../../ui/controls/TextField.tsx'
import { allEmoji, emojiCategories } from '../../../../../ui/emoji/emojiData.ts'
import { findEmoji } from '../../../../../ui/emoji/findEmoji.ts'
import { EmojiImage } from '../EmojiImage.tsx'
import { EmojiGrid } from './EmojiGrid.tsx'

/** All emoji, a kind at a time, or those that a word describes. */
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
