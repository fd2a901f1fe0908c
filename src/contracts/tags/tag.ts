/** One row of the tag tree, parents before children, siblings in display order. */
export interface TagRow {
  id: string
  /** "/"-joined names from the root down to this tag. */
  path: string
  name: string
  icon: string | null
  sortOrder: number
}
