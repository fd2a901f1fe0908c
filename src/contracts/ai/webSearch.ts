/** The providers of web search, in the order in which they are offered. */
export const searchProviderCatalog = [
  { id: 'tavily', name: 'Tavily', keyUrl: 'https://app.tavily.com/home', isRecommended: true },
  { id: 'exa', name: 'Exa', keyUrl: 'https://dashboard.exa.ai/api-keys', isRecommended: false },
  {
    id: 'brave',
    name: 'Brave Search',
    keyUrl: 'https://api-dashboard.search.brave.com/app/keys',
    isRecommended: false,
  },
  { id: 'serpapi', name: 'SerpApi', keyUrl: 'https://serpapi.com/manage-api-key', isRecommended: false },
] as const

type SearchProviderEntry = (typeof searchProviderCatalog)[number]
export type SearchProviderId = SearchProviderEntry['id']

export const findSearchProvider = (id: string): SearchProviderEntry | undefined =>
  searchProviderCatalog.find((entry) => entry.id === id)

/** How many results a search may return. */
export const searchResultLimits = { min: 1, max: 10, usual: 5 }

/** A user's account at a search provider. Its key is never read back. */
export interface SavedSearchProvider {
  id: string
  provider: SearchProviderId
  name: string
  /** The one that is asked first. */
  active: boolean
}

export interface SearchProviderOverview {
  providers: SavedSearchProvider[]
  /** Asks the next provider if the active one fails. */
  autoRotate: boolean
  maxResults: number
}
