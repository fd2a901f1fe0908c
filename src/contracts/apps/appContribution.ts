import type { z } from 'zod'
import type { appContributionInputs } from './appContributionInputs.ts'

/** A place in a client where Apps may add entries. */
export type ContributionPlace = z.output<typeof appContributionInputs.list>

/** An entry that an installed App adds to the client, such as to the sidebar or a menu. */
export interface AppContribution {
  /** Unique among the entries of one list. */
  key: string
  appId: string
  /** Unique within the App. */
  contributionId: string
  /** Left out of the main list until the user moves it there. */
  collapsed: boolean
}

/** A user's arrangement of the entries of one surface. */
export interface ContributionLayout {
  /** The keys of all entries, including built-in ones. */
  order: string[]
  /** The keys of the App entries that were moved out of the main list. */
  collapsed: string[]
}
