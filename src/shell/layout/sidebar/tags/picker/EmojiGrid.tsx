import type { KeyboardEvent } from 'react'
import { classes } from '../../../../../ui/controls/classes.ts'
import { EmojiImage } from '../EmojiImage.tsx'

interface EmojiGridProps {
  emoji: readonly { native: string; name: string }[]
  onPick: (emoji: string) => void
  className?: string
  'aria-label': string
}

const columnsOf = (grid: Element) => getComputedStyle(grid).gridTemplateColumns.split(' ').length

/** The arrow keys go through the grid, so that Tab does not stop at a thousand buttons. */
function moveFocus(event: KeyboardEvent<HTMLElement>) {
  const { currentTarget: grid, target } = event
  const steps = new Map([
    ['ArrowLeft', -1],
    ['ArrowRight', 1],
    ['ArrowUp', -columnsOf(grid)],
    ['ArrowDown', columnsOf(grid)],
  ])
  const step = steps.get(event.key)
  if (!step || !(target instanceof HTMLButtonElement)) return
  event.preventDefault()
  const buttons = [...grid.querySelectorAll('button')]
  buttons[buttons.indexOf(target) + step]?.focus()
}

export function EmojiGrid({ emoji, onPick, className, ...rest }: EmojiGridProps) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset holds what is filled in
    <div role="group" className={classes('emoji-grid', className)} onKeyDown={moveFocus} {...rest}>
      {emoji.map(({ native, name }, index) => (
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
    </div>
  )
}
