import type { AppContribution } from '../../contracts/apps/appContribution.ts'

/** The entry whose page an address names. */
export const findContribution = <Item extends Pick<AppContribution, 'appId' | 'contributionId'>>(
  list: readonly Item[],
  { appId, contributionId }: { appId?: string; contributionId?: string },
): Item | undefined =>
  appId && contributionId
    ? list.find((item) => item.appId === appId && item.contributionId === contributionId)
    : undefined
