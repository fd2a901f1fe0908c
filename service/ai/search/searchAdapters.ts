import type { SearchProviderId } from '../../../src/contracts/ai/webSearch.ts'
import { callProvider } from '../models/ModelServer.ts'
import { providerAddresses } from '../models/providers.ts'

/** A page that a search has found. */
export interface FoundPage {
  title: string
  url: string
  /** What it says about the question. */
  content: string
  published?: string
}

interface Search {
  query: string
  count: number
  key: string
  signal?: AbortSignal
}

/** What providers answer, each in its own words. */
interface ListedPage {
  title?: string
  url?: string
  link?: string
  content?: string
  text?: string
  description?: string
  snippet?: string
  published_date?: string
  publishedDate?: string
  page_age?: string
  date?: string
}

interface Adapter {
  ask: (search: Search) => [path: string, init: RequestInit]
  pagesOf: (answer: Answer) => ListedPage[] | undefined
}

interface Answer {
  results?: ListedPage[]
  web?: { results?: ListedPage[] }
  organic_results?: ListedPage[]
}

/** Milliseconds. Somebody is waiting for the answer. */
const patience = 10_000

/** How much of a page a model gets to read. */
const longestContent = 2000

const post = (headers: HeadersInit, body: object): RequestInit => ({
  method: 'POST',
  headers: { ...headers, 'content-type': 'application/json' },
  body: JSON.stringify(body),
})

const adapters: Record<SearchProviderId, Adapter> = {
  tavily: {
    ask: ({ query, count, key }) => [
      '/search',
      post({ authorization: `Bearer ${key}` }, { query, max_results: count }),
    ],
    pagesOf: ({ results }) => results,
  },
  exa: {
    ask({ query, count, key }) {
      const contents = { text: { maxCharacters: longestContent } }
      return ['/search', post({ 'x-api-key': key }, { query, numResults: count, contents })]
    },
    pagesOf: ({ results }) => results,
  },
  brave: {
    ask({ query, count, key }) {
      const wanted = new URLSearchParams({ q: query, count: String(count), text_decorations: 'false' })
      const headers = { accept: 'application/json', 'x-subscription-token': key }
      return [`/web/search?${wanted}`, { headers }]
    },
    pagesOf: ({ web }) => web?.results,
  },
  serpapi: {
    // It takes the key nowhere else.
    ask: ({ query, key }) => [
      `/search.json?${new URLSearchParams({ engine: 'google', q: query, api_key: key })}`,
      {},
    ],
    pagesOf: ({ organic_results: results }) => results,
  },
}

/** Rejects with the provider's own sentence if it refuses. */
export async function askSearchProvider(provider: SearchProviderId, search: Search): Promise<FoundPage[]> {
  const { ask, pagesOf } = adapters[provider]
  const [path, init] = ask(search)
  const signals = [AbortSignal.timeout(patience), search.signal].filter((signal) => signal !== undefined)
  const response = await callProvider(`${providerAddresses[provider]}${path}`, {
    ...init,
    signal: AbortSignal.any(signals),
  })
  const pages = pagesOf(await response.json()) ?? []
  return pages.slice(0, search.count).flatMap((page) => {
    const url = page.url ?? page.link
    const published = page.published_date ?? page.publishedDate ?? page.page_age ?? page.date
    const content = page.content ?? page.text ?? page.description ?? page.snippet ?? ''
    return url
      ? {
          title: page.title || url,
          url,
          content: content.slice(0, longestContent),
          ...(published && { published }),
        }
      : []
  })
}
