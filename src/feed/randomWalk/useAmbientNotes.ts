import { useState } from 'react'
import { withoutHiddenText } from '../../contracts/notes/hiddenText.ts'
import type { Note, RelatedNotes } from '../../contracts/notes/note.ts'
import { useRelatedNotes } from '../../transport/notes/useRelatedNotes.ts'
import { type AmbientSlot, ambientSlots, jitterSlots } from './ambientSlots.ts'
import { shuffleNotes } from './walkRanges.ts'

interface AmbientNotes {
  notes: readonly Note[]
  /** They were found by their meaning. */
  isRelated: boolean
}

/** The notes that float around a card: those that say something similar, else others of the deck. */
function chooseAmbientNotes(
  current: Pick<Note, 'id'>,
  deck: readonly Note[],
  { mode, items }: RelatedNotes,
): AmbientNotes {
  const others = (notes: readonly Note[]) => notes.filter(({ id }) => id !== current.id)
  const isByMeaning = mode === 'embedding'
  const found = isByMeaning ? others(items) : shuffleNotes(others(deck))
  return { notes: found.slice(0, ambientSlots.length), isRelated: isByMeaning && found.length > 0 }
}

interface AmbientCard {
  id: string
  note: Note
  slot: AmbientSlot
}

interface Shown extends AmbientNotes {
  cards: readonly AmbientCard[]
  /** What they were chosen for. */
  current?: Note
  deck?: readonly Note[]
  answer?: RelatedNotes
}

/** Without an answer, those of the last card stay. */
export function useAmbientNotes(current: Note | undefined, deck: readonly Note[]) {
  const { data: answer } = useRelatedNotes(withoutHiddenText(current?.content ?? '').slice(0, 600), {
    limit: 7,
    enabled: current !== undefined,
  })
  const [shown, setShown] = useState<Shown>({ notes: [], isRelated: false, cards: [] })

  const isChosen = shown.current === current && shown.deck === deck && shown.answer === answer
  if (current && !isChosen) {
    const { notes, isRelated } = answer ? chooseAmbientNotes(current, deck, answer) : shown
    const slots = jitterSlots()
    const cards = notes.flatMap((note, index) => {
      const slot = slots[index]
      return slot ? [{ id: note.id, note, slot }] : []
    })
    setShown({ notes, isRelated, cards, current, deck, answer })
  }
  return shown
}
