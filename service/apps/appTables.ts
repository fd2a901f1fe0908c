/** How a user has arranged the built-in and the Apps' entries of one place in the client. */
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
