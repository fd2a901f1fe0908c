/** The tags that a note's text names, and each of their parents. */
interface NoteTagTable {
  ownerId: string
  path: string
  noteId: string
  /** The tag's place among those of the text; null for a parent that the text does not name itself. */
  position: number | null
}

/** A tag's own settings. They stay when its last note goes, and wait for its return. */
interface TagTable {
  id: string
  ownerId: string
  path: string
  icon: string | null
  sortOrder: number
}

export interface TagTables {
  noteTag: NoteTagTable
  tag: TagTable
}
