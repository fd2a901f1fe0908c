/** What a song says of itself. Empty for a file that says nothing. */
export interface TrackMetadata {
  trackName?: string
  artists?: string[]
  /** The path of a picture on the service. */
  coverUrl?: string
}
