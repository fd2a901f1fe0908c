/** Tags in a note's text, and their parents. */
interface NoteTagTable {
  ownerId: string
  path: string
  noteId: string
  /** Position in the text; null for parents that the text doesn't contain. */
  position: number | null
}

/** Settings of a tag. They are kept when the tag is no longer used. */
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
