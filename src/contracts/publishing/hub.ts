/** Another site whose public notes a user reads. */
export interface FollowedSite {
  id: string
  siteName: string
  /** Its origin. */
  siteUrl: string
  siteAvatar: string
}
