import { type RefObject, useEffect, useState } from 'react'
import { scrolledPast, scrollerOf } from '../slots/useFieldView.ts'

/** The notes that somebody has unfolded: they must be so still when people scroll back to them. */
const unfolded = new Set<string>()

/**
 * Folds a text into the box around it, and says whether there is more of it: that depends on its lines and pictures,
 * not on its length.
 */
export function useFold(text: RefObject<HTMLElement | null>, noteId: string, isFoldable: boolean) {
  const [isOpen, setOpen] = useState(() => unfolded.has(noteId))
  const [hasMore, setMore] = useState(isOpen)

  useEffect(() => {
    const element = text.current
    if (!isFoldable || isOpen || !element) return
    // Not the height of the box: that is still all of the text when it begins to close.
    const limit = () => Number.parseFloat(getComputedStyle(element).getPropertyValue('--fold-limit'))
    const sizes = new ResizeObserver(() => setMore(element.offsetHeight > limit() + 1))
    sizes.observe(element)
    return () => sizes.disconnect()
  }, [text, isFoldable, isOpen])

  function toggle() {
    const card = text.current?.closest('article')
    const area = card && scrollerOf(card)
    // Folded from its end, a long one would leave the screen.
    if (isOpen && area && scrolledPast(card, area) > 0) card.scrollIntoView({ behavior: 'instant' })
    setOpen(!isOpen)
  }

  if (!isFoldable && isOpen) setOpen(false)
  if (isOpen) unfolded.add(noteId)
  else unfolded.delete(noteId)
  return { isFolded: isFoldable && !isOpen, hasMore: isFoldable && hasMore, toggle }
}
