import { type RefObject, useLayoutEffect, useState } from 'react'

/** The notes that somebody has unfolded: they must be so still when people scroll back to them. */
const unfolded = new Set<string>()

interface FoldOptions {
  noteId: string
  isFoldable: boolean
  /** Pixels of the text that show while it is folded. */
  limit: number
}

/** Folds a text that is higher than its limit. How high that is depends on its pictures and lines, not on its length. */
export function useFold(text: RefObject<HTMLElement | null>, { noteId, isFoldable, limit }: FoldOptions) {
  const [isOpen, setOpen] = useState(() => unfolded.has(noteId))
  const [isLong, setLong] = useState(true)

  useLayoutEffect(() => {
    const element = text.current
    if (!isFoldable || !element) return
    const measure = () => setLong(element.offsetHeight > limit)
    measure()
    const sizes = new ResizeObserver(measure)
    sizes.observe(element)
    return () => sizes.disconnect()
  }, [text, isFoldable, limit])

  if (!isFoldable && isOpen) setOpen(false)
  if (isOpen) unfolded.add(noteId)
  else unfolded.delete(noteId)
  const canFold = isFoldable && isLong
  return { isFolded: canFold && !isOpen, isUnfolded: canFold && isOpen, setOpen }
}
