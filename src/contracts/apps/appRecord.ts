/** A record of an App as it is shown outside the App. */
interface ShownRecord {
  appId: string
  installationId: string
  /** Empty for types that the App calls sensitive. */
  title: string
}

/** A record that the search has found. */
export interface AppEntityHit extends ShownRecord {
  documentId: string
  /** The record's id inside its App. */
  sourceId: string
  content: { text: string }
  updatedAt: Date
}

/** A record in the recycle bin. */
export interface AppTrashEntry extends ShownRecord {
  id: string
  text: string
  version: number
  /** Whether its App is switched on. */
  restorable: boolean
}

export interface AppRecordPage<Item> {
  items: Item[]
  /** Absent on the last page. */
  nextCursor?: string
}
