import type { Note } from '../../contracts/notes/note.ts'
import { clamp } from '../../platform/clamp.ts'

/** The cards of a walk, and the one on top. */
export interface Deck {
  notes: readonly Note[]
  position: number
  /** Of the last move: 1 is forward. */
  direction: 1 | -1
}

export const newDeck = (notes: readonly Note[]): Deck => ({ notes, position: 0, direction: 1 })

/** The note that lies so many cards further on. The first card follows the last one. */
export const cardAt = ({ notes, position }: Deck, by = 0): Note | undefined =>
  notes.at((position + by) % Math.max(1, notes.length))

export const turn = (deck: Deck, by: 1 | -1): Deck => {
  const count = deck.notes.length
  return count < 2 ? deck : { ...deck, position: (deck.position + by + count) % count, direction: by }
}

/** Puts a note on top, which joins the deck unless it is in it. */
export function turnTo(deck: Deck, note: Note): Deck {
  const place = deck.notes.findIndex(({ id }) => id === note.id)
  if (place < 0) return { notes: [...deck.notes, note], position: deck.notes.length, direction: 1 }
  return { ...deck, position: place, direction: place > deck.position ? 1 : -1 }
}

/** People who have turned on while the service answered keep the card they are reading. */
export function withoutCard(deck: Deck, id: string): Deck {
  const place = deck.notes.findIndex((note) => note.id === id)
  if (place < 0) return deck
  const notes = deck.notes.toSpliced(place, 1)
  const position = place < deck.position ? deck.position - 1 : deck.position
  return { ...deck, notes, position: clamp(position, 0, Math.max(0, notes.length - 1)) }
}

/** Puts a restored note back to its place, on top. */
export function withRestored(deck: Deck, note: Note, place: number): Deck {
  const isBack = deck.notes.some(({ id }) => id === note.id)
  return turnTo(isBack ? deck : { ...deck, notes: deck.notes.toSpliced(place, 0, note) }, note)
}

/** Shows the latest state of the notes where they lie. Cards whose notes have not changed keep their identity. */
export function withLatest(deck: Deck, latest: readonly Note[]): Deck {
  const byId = new Map(latest.map((note) => [note.id, note]))
  const notes = deck.notes.map((note) => {
    const now = byId.get(note.id)
    return now && !isSame(note, now) ? now : note
  })
  return notes.every((note, index) => note === deck.notes[index]) ? deck : { ...deck, notes }
}

/** Adds those notes at the end that are not in the deck. */
export function withMore(deck: Deck, notes: readonly Note[]): Deck {
  const known = new Set(deck.notes.map(({ id }) => id))
  return { ...deck, notes: [...deck.notes, ...notes.filter(({ id }) => !known.has(id))] }
}

const isSame = (one: Note, other: Note) => one === other || JSON.stringify(one) === JSON.stringify(other)
