/** A user's order of built-in and App entries on one surface. */
interface ContributionLayoutTable {
  ownerId: string
  target: string
  surface: string
  orderJson: string
  collapsedJson: string
}

export interface AppTables {
  contributionLayout: ContributionLayoutTable
}
