import type { Note } from '../../../contracts/note.ts'

interface RandomWalkShareCardProps {
  note: Note
  heading: string
  excerpt: string
  onClose: () => void
}

export function RandomWalkShareCard(_: RandomWalkShareCardProps) {
  return null
}
