import type { AppManifest } from '../manifest/manifestFields.ts'
import type { AppTarget } from '../vocabulary.ts'

/** An App as the marketplace lists it, in the reader's language. */
export interface MarketplaceApp {
  appId: string
  /** The release that the marketplace offers now. */
  releaseId: string
  name: string
  summary: string
  version: string
  /** The publisher's own picture. */
  media?: { iconUrl?: string }
  publisher: { displayName: string; official: boolean }
  stats: { likeCount: number; commentCount: number; installCount: number }
}

export interface MarketplaceAppDetail extends MarketplaceApp {
  /** Nobody can install it any more. Those who have it can remove their data. */
  isWithdrawn?: boolean
  manifest: AppManifest
  /** Markdown. */
  description: string
  /** Of the texts. */
  direction: 'ltr' | 'rtl'
  /** "high" if the App can read what is not its own, and send it elsewhere. */
  riskTier: 'standard' | 'high'
  targets: AppTarget[]
  source: { license: string; repository?: string }
}

export interface MarketplaceComment {
  id: string
  authorName: string
  createdAt: Date
  body: string
}

/** Without a cursor it is the last page. */
export interface MarketplacePage<Item> {
  items: Item[]
  nextCursor?: string
}
