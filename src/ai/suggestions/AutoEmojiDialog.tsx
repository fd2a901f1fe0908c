import './suggestions.css'
import { useState } from 'react'
import { EmojiImage } from '../../markdown/elements/EmojiImage.tsx'
import { useCloseDialog } from '../../stores/useCloseDialog.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { useAsyncAction } from '../../ui/controls/buttons/useAsyncAction.ts'

interface AutoEmojiDialogProps {
  emojis: readonly string[]
  /** Initially selected. */
  selected?: string
  /** Called with an empty string if nothing is selected. */
  onSelect: (emoji: string) => Promise<unknown>
}

/** Chooses one of the emoji that a model has suggested for a tag, then closes. */
export function AutoEmojiDialog({ emojis, selected = '', onSelect }: AutoEmojiDialogProps) {
  const { t } = useTranslation()
  const closeDialog = useCloseDialog()
  const [chosen, setChosen] = useState(selected)
  const [isSaving, confirm] = useAsyncAction(async () => {
    await onSelect(chosen)
    closeDialog()
  })
  return (
    <div className="flex flex-col gap-5">
      <div className="flex flex-wrap justify-center gap-2">
        {emojis.map((emoji) => (
          <Button
            key={emoji}
            size="icon"
            variant={emoji === chosen ? 'primary' : 'secondary'}
            aria-label={emoji}
            aria-pressed={emoji === chosen}
            className="emoji-choice"
            onClick={() => setChosen(emoji)}
          >
            <EmojiImage emoji={emoji} size={26} />
          </Button>
        ))}
      </div>
      <Button variant="primary" className="self-end" isLoading={isSaving} onClick={() => void confirm()}>
        {t('confirm')}
      </Button>
    </div>
  )
}
