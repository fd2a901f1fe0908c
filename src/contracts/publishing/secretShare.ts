/** What somebody hands over by a link that opens a few times. */
export interface SecretSharePayload {
  title?: string
  username: string
  password: string
  /** The website that it is for. */
  url?: string
  notes?: string
}
