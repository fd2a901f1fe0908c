import { useQuery } from '@tanstack/react-query'

interface HubSite {
  title: string
  url: string
  image?: string
  tags: string[]
}

/** The repository with the registered sites. */
const registry: string | undefined = import.meta.env.VITE_HUB_REGISTRY
/** The JSON list generated from it. */
const siteList: string | undefined = import.meta.env.VITE_HUB_SITES

const entry = `title: My site
url: https://my-site.example
tags:
  - english # main language
  - blog # type of the site
created_at: 2024-01-14
`

/** Opens a new entry in the registry from a template. Undefined without a registry. */
export const newSiteUrl =
  registry &&
  `${registry.replace(/\/$/, '')}/new/main/sites?${new URLSearchParams({ filename: 'my-site.yml', value: entry })}`

export const hasSiteList = Boolean(siteList)

async function fetchSites(): Promise<HubSite[]> {
  // Revalidates: a site that has just registered must appear after a refresh.
  const response = await fetch(siteList ?? '', { credentials: 'omit', cache: 'no-cache' })
  if (!response.ok) throw new Error(`${siteList}: ${response.status}`)
  const sites: HubSite[] = await response.json()
  return sites.filter(({ url }) => /^https?:\/\//.test(url))
}

export const useHubSites = () =>
  useQuery({ queryKey: ['hub-sites'], queryFn: fetchSites, enabled: hasSiteList })
