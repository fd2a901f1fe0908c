import type { z } from 'zod'
import type { appContributionInputs } from './inputs/appContributionInputs.ts'

/** A place in a client where Apps may add entries. */
export type ContributionPlace = z.output<typeof appContributionInputs.list>

/** An entry that an installed App adds to a place in the client: to the sidebar, to a menu, ... */
export interface AppContribution {
  /** Unique among the entries of one list. */
  key: string
  appId: string
  /** Names the entry within its App. */
  contributionId: string
  /** The service keeps it out of the main list until its user decides. */
  collapsed: boolean
}

/** How a user has arranged the entries of one surface. */
export interface ContributionLayout {
  /** The keys of all entries, the built-in ones among them. */
  order: string[]
  /** The keys of the App entries that were moved out of the main list. */
  collapsed: string[]
}
