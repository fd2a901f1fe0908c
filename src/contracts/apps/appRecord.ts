/** A record of an App as it is shown outside the App. */
interface ShownRecord {
  appId: string
  installationId: string
  /** Empty for types that the App calls sensitive. */
  title: string
}

interface Hit {
  documentId: string
  /** The id of the note, or the record's id inside its App. */
  sourceId: string
  title: string
  content: { text: string }
  updatedAt: Date
}

/** A record that the search has found. */
export interface AppEntityHit extends ShownRecord, Hit {
  source: 'APP_ENTITY'
}

/** What a search of all sources finds. */
export type SearchedDocument = AppEntityHit | (Hit & { source: 'NOTE' })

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
