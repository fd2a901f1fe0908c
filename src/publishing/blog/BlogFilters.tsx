import type { BlogHome, BlogHomeInput } from '../../contracts/publishing/blog.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { BlogLink, openAddress, useAddress } from './address.tsx'
import { filterPath } from './blogLinks.ts'

interface BlogFiltersProps extends Pick<BlogHome, 'counts' | 'facets'> {
  slug: string
  input: BlogHomeInput
}

const kinds = [
  { kind: 'all', label: 'all' },
  { kind: 'articles', label: 'articles' },
  { kind: 'notes', label: 'quenzo' },
] as const

export function BlogFilters({ slug, counts, facets, input }: BlogFiltersProps) {
  const { t } = useTranslation()
  const { search } = useAddress()
  const pathWith = (changes: Parameters<typeof filterPath>[2]) => filterPath(slug, search, changes)
  const isFiltered = input.query || input.tag || input.year

  /** The link of an active filter removes it. */
  const facetLink = (filter: 'tag' | 'year', value: string | number, label: string, count: number) => {
    const isActive = input[filter] === value
    return (
      <li key={value}>
        <BlogLink
          className="blog-facet"
          href={pathWith({ [filter]: isActive ? undefined : value })}
          aria-current={isActive || undefined}
        >
          <bdi>{label}</bdi> <small className="blog-count">{count}</small>
        </BlogLink>
      </li>
    )
  }

  return (
    <>
      <div className="blog-filters">
        <ul>
          {kinds.map(({ kind, label }) => (
            <li key={kind}>
              <BlogLink
                className="blog-quiet-link"
                href={pathWith({ kind })}
                aria-current={input.kind === kind || undefined}
              >
                {t(label)} <small className="blog-count">{counts[kind]}</small>
              </BlogLink>
            </li>
          ))}
        </ul>
        <search>
          <form
            onSubmit={(event) => {
              event.preventDefault()
              const text = String(new FormData(event.currentTarget).get('q')).trim()
              openAddress(pathWith({ q: text }))
            }}
          >
            <input
              type="search"
              name="q"
              maxLength={120}
              defaultValue={input.query}
              aria-label={t('search-blog')}
              placeholder={`${t('search')}…`}
            />
            <button type="submit" aria-label={t('search')}>
              ↵
            </button>
          </form>
        </search>
      </div>
      {(facets.tags.length > 0 || facets.years.length > 0) && (
        <section className="blog-archive" aria-label={t('content-archive')}>
          {facets.tags.length > 0 && (
            <>
              <h2>{t('tags')}</h2>
              <ul>{facets.tags.map(({ path, name, count }) => facetLink('tag', path, name, count))}</ul>
            </>
          )}
          {facets.years.length > 0 && (
            <>
              <h2>{t('blog-archive')}</h2>
              <ul>{facets.years.map(({ year, count }) => facetLink('year', year, String(year), count))}</ul>
            </>
          )}
        </section>
      )}
      {isFiltered && (
        <p className="blog-filtered">
          {t('filtered-results')}{' '}
          <BlogLink
            className="blog-text-link"
            href={pathWith({ q: undefined, tag: undefined, year: undefined })}
          >
            {t('clear-all')}
          </BlogLink>
        </p>
      )}
    </>
  )
}
