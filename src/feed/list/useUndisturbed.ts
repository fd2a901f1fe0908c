import { type RefObject, useEffect, useState } from 'react'
import type { LegacyNote } from '../../contracts/legacyNote.ts'
import { type ReadList, undisturbed } from './undisturbed.ts'

/** How far from the top somebody reads on and does not wait for what is new, in pixels. */
const readingOn = 200

const asItIs = (notes: readonly LegacyNote[]): ReadList<LegacyNote> => ({ shown: notes, gone: new Set() })

/** Keeps new notes and a new order back until the reader returns to the top: all cards would change their column. */
export function useUndisturbed(content: RefObject<HTMLElement | null>, notes: readonly LegacyNote[]) {
  const [isReading, setReading] = useState(false)
  const [{ known, list }, setList] = useState({ known: notes, list: asItIs(notes) })
  if (known !== notes || (!isReading && list.shown !== notes)) {
    setList({ known: notes, list: isReading ? undisturbed(list, notes) : asItIs(notes) })
  }

  useEffect(() => {
    const area = content.current?.closest('.scroll-area')
    if (!area) return
    const look = () => setReading(area.scrollTop > readingOn)
    area.addEventListener('scroll', look, { passive: true })
    return () => area.removeEventListener('scroll', look)
  }, [content])
  return list.shown
}
