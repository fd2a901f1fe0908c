interface Listed {
  folderId?: string | null
  trashed?: boolean
  query?: string
}

/** Whether a list of files stands by name: the one of a folder. All others begin with the newest. */
export const isByName = ({ folderId, trashed, query }: Listed) =>
  typeof folderId === 'string' && !trashed && !query
