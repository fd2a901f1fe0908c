import { type ComponentProps, type ReactElement, useRef, useState } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Popover, PopoverContent, PopoverTrigger } from '../../../ui/controls/floating/Popover.tsx'
import { onDemand } from '../../../ui/onDemand.tsx'
import type { Emoji } from './EmojiPicker.tsx'

/** It loads with the data of all emoji. */
const EmojiPicker = onDemand(async () => (await import('./EmojiPicker.tsx')).EmojiPicker)

interface EmojiPanelProps extends Omit<ComponentProps<typeof PopoverContent>, 'onSelect'> {
  onOpenChange: (isOpen: boolean) => void
  onSelect: (emoji: Emoji) => void
  /** Whether the search gets the focus. */
  hasFocus?: boolean
}

/** The emoji picker, to be rendered inside a `Popover`. */
export const EmojiPanel = ({ onOpenChange, onSelect, hasFocus = true, ...content }: EmojiPanelProps) => (
  <PopoverContent
    aria-label={useTranslation().t('emoji')}
    align="start"
    className="emoji-popover"
    initialFocus={false}
    finalFocus={false}
    {...content}
  >
    <EmojiPicker isOpen onOpenChange={onOpenChange} autoFocus={hasFocus} onSelect={onSelect} />
  </PopoverContent>
)

interface EmojiPopoverProps extends Pick<EmojiPanelProps, 'onSelect'> {
  /** Opens the picker. */
  control: ReactElement
  /** Called when the picker closes, with its panel, which may still have the focus. */
  onClose: (panel: HTMLElement | null) => void
}

/** The emoji picker beside a control. It closes with every choice. */
export function EmojiPopover({ control, onSelect, onClose }: EmojiPopoverProps) {
  const [isOpen, setOpen] = useState(false)
  const panel = useRef<HTMLDivElement>(null)
  const [isTouched, setTouched] = useState(false)
  const change = (next: boolean) => {
    setOpen(next)
    if (!next) onClose(panel.current)
  }
  return (
    <Popover open={isOpen} onOpenChange={change}>
      <PopoverTrigger
        render={control}
        onPointerDown={({ pointerType }) => setTouched(pointerType === 'touch')}
      />
      <EmojiPanel
        ref={panel}
        onOpenChange={change}
        // The on-screen keyboard would cover half of it.
        hasFocus={!isTouched}
        onSelect={(emoji) => {
          onSelect(emoji)
          change(false)
        }}
      />
    </Popover>
  )
}
