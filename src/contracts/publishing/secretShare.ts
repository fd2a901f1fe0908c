/** A secret that is shared by link. */
export interface SecretSharePayload {
  title?: string
  username: string
  password: string
  /** The website that it is for. */
  url?: string
  notes?: string
}
