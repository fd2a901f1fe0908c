import type { z } from 'zod'
import type { appContributionInputs } from './appContributionInputs.ts'
import type { AppTarget, Capability, ContributionSurface } from './vocabulary.ts'

/** A place in a client where Apps may add entries. */
export type ContributionPlace = z.output<typeof appContributionInputs.list>

export type ContributionContext = z.output<typeof appContributionInputs.prepare>['context']

/** An entry that an installed App adds to the client, such as to the sidebar or a menu. */
export interface AppContribution {
  /** Unique among the entries of one list. */
  key: string
  installationId: string
  appId: string
  releaseId: string
  target: AppTarget
  /** Unique within the App. */
  contributionId: string
  kind: 'command' | 'view'
  surface: ContributionSurface
  handler: string
  /** Names the title among the App's texts. */
  titleKey: string
  group: string | null
  order: number
  /** Left out of the main list until the user moves it there. */
  collapsed: boolean
  /** The kinds of records that it shows. */
  typeKeys: string[]
  /** The HTML page that it opens. Without one, the App's worker draws the page. */
  viewId?: string
  icon?: string
  commandId: string | null
  /** Whether the assistant may run the command. */
  agentCallable: boolean
  requires: Capability[]
  /** Whether it can be opened now. */
  enabled: boolean
  missingCapabilities: Capability[]
}

/** A user's arrangement of the entries of one surface. */
export interface ContributionLayout {
  /** The keys of all entries, including built-in ones. */
  order: string[]
  /** The keys of the App entries that were moved out of the main list. */
  collapsed: string[]
}

/** Permission to run an entry once, as the service has prepared it. */
export interface RuntimeInvocation {
  installationId: string
  appId: string
  releaseId: string
  target: AppTarget
  contributionId: string
  commandId: string | null
  context: ContributionContext
}
