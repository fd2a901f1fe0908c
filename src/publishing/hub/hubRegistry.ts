import { useQuery, useQueryClient } from '@tanstack/react-query'

/** A site that has registered itself. */
export interface HubSite {
  title: string
  url: string
  image?: string
  tags: string[]
}

/** The repository in which sites register. */
const registry: string | undefined = import.meta.env.VITE_HUB_REGISTRY
/** The list made of it, as JSON. */
const siteList: string | undefined = import.meta.env.VITE_HUB_SITES

const entry = `title: My site
url: https://my-site.example
tags:
  - english # main language
  - blog # type of the site
created_at: 2024-01-14
`

/** Where a site registers, with an entry to fill in; undefined where the build names no registry. */
export const newSiteUrl =
  registry &&
  `${registry.replace(/\/$/, '')}/new/main/sites?${new URLSearchParams({ filename: 'my-site.yml', value: entry })}`

export const hasSiteList = Boolean(siteList)

const queryKey = ['hub-sites']

async function fetchSites(cache?: RequestCache): Promise<HubSite[]> {
  const response = await fetch(siteList ?? '', { credentials: 'omit', cache })
  if (!response.ok) throw new Error(`${siteList}: ${response.status}`)
  const sites: HubSite[] = await response.json()
  return sites.filter(({ url }) => /^https?:\/\//.test(url))
}

/** The registered sites. `refresh` leaves caches aside. */
export function useHubSites() {
  const client = useQueryClient()
  const sites = useQuery({ queryKey, queryFn: () => fetchSites(), enabled: hasSiteList })
  return {
    ...sites,
    refresh: () => client.fetchQuery({ queryKey, queryFn: () => fetchSites('reload'), staleTime: 0 }),
  }
}
