import { type ReactElement, useRef, useState } from 'react'
import { Popover, PopoverContent, PopoverTrigger } from '../../ui/controls/floating/Popover.tsx'
import { onDemand } from '../../ui/onDemand.tsx'
import type { Emoji } from './EmojiPicker.tsx'

/** It loads with the data of all emoji. */
const EmojiPicker = onDemand(async () => (await import('./EmojiPicker.tsx')).EmojiPicker)

interface EmojiPopoverProps {
  /** Opens the picker. */
  control: ReactElement
  onSelect: (emoji: Emoji) => void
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
      <PopoverContent
        ref={panel}
        align="start"
        className="emoji-popover"
        initialFocus={false}
        finalFocus={false}
      >
        <EmojiPicker
          isOpen
          onOpenChange={change}
          // The on-screen keyboard would cover half of it.
          autoFocus={!isTouched}
          onSelect={(emoji) => {
            onSelect(emoji)
            change(false)
          }}
        />
      </PopoverContent>
    </Popover>
  )
}
