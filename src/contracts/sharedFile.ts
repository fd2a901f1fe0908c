/** A file as the holder of its link sees it. */
export interface SharedFile {
  name: string
  size: number
  mime: string
  /** Its path on the API origin, which opens without a session. */
  url: string
}

/** What the link of a file answers. Without `data`, a password is missing or wrong, or there is nothing to show. */
export interface SharedFileReply {
  error?: 'expired'
  hasPassword?: boolean
  data?: SharedFile | null
}
