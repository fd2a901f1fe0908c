import { useQuery } from '@tanstack/react-query'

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

async function fetchSites(): Promise<HubSite[]> {
  // A site that has just registered must be there after a refresh.
  const response = await fetch(siteList ?? '', { credentials: 'omit', cache: 'no-cache' })
  if (!response.ok) throw new Error(`${siteList}: ${response.status}`)
  const sites: HubSite[] = await response.json()
  return sites.filter(({ url }) => /^https?:\/\//.test(url))
}

/** The registered sites. */
export const useHubSites = () =>
  useQuery({ queryKey: ['hub-sites'], queryFn: fetchSites, enabled: hasSiteList })
