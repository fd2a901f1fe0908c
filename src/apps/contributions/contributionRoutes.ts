import type { AppContribution } from '../../contracts/apps/appContribution.ts'

type Entry = Pick<AppContribution, 'appId' | 'contributionId'>

/** The path of an entry's page. */
export const contributionRoutePath = ({ appId, contributionId }: Entry) =>
  `/apps/run/${encodeURIComponent(appId)}/${encodeURIComponent(contributionId)}`

export const isContributionRoute = (pathname: string, entry: Entry) =>
  pathname === contributionRoutePath(entry)

/** Finds the entry for the parameters of a URL. */
export const findContribution = <Item extends Entry>(
  list: readonly Item[],
  { appId, contributionId }: { appId?: string; contributionId?: string },
): Item | undefined =>
  appId && contributionId
    ? list.find((item) => item.appId === appId && item.contributionId === contributionId)
    : undefined

/** Returns the path that opens a view to create something with AI. */
export function aiCreateRoute(
  view: Pick<AppContribution, 'appId' | 'viewId'>,
  list: readonly AppContribution[],
): string | undefined {
  const entry = list.find(({ appId, viewId }) => appId === view.appId && viewId === view.viewId)
  return entry && `${contributionRoutePath(entry)}?intent=ai-create`
}
