import { useTranslation } from '../../../../../texts/useTranslation.ts'
import { EmojiGrid } from './EmojiGrid.tsx'
import { EmojiPicker } from './EmojiPicker.tsx'

/** Offered first: what people mark the areas of their life with. */
const quickTagEmojis = ['📁', '💼', '💡', '📚', '🎯', '🚀', '❤️', '⭐', '🏠', '🧠', '📝', '🔖'].map(
  (native) => ({
    native,
    name: native,
  }),
)

export function TagEmojiPicker({ onPick }: { onPick: (emoji: string) => void }) {
  const { t } = useTranslation()
  return (
    <div className="flex flex-col gap-4">
      <EmojiGrid
        emoji={quickTagEmojis}
        aria-label={t('suggestions')}
        className="grid-cols-6"
        onPick={onPick}
      />
      <EmojiPicker onPick={onPick} />
    </div>
  )
}
