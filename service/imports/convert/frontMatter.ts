/**
 * Front matter of other programs, which is less strict than ours: names may contain spaces and non-Latin letters, and
 * values can span lines.
 */
const head =
  /^---[ \t]*\n(?=[^\s:#-][^:\n]*:(?:\s))(?:(?!---)(?:[^\s:#\]}-][^:\n]*:(?:[ \t].*)?|[ \t#\]}-].*|)\n)*---[ \t]*(?:\n|$)/

export interface Properties {
  title?: string
  tags: string[]
  createdAt?: Date
  updatedAt?: Date
  /** Properties without an equivalent here, as they were written. */
  rest: string
  text: string
}

const unquote = (value: string) =>
  value
    .trim()
    .replace(/^"(.*)"$/s, (_, inside: string) => inside.replace(/\\(["\\])/g, '$1'))
    .replace(/^'(.*)'$/s, (_, inside: string) => inside.replaceAll("''", "'"))

/** Parses a list, inline or with one item per line, or a single value. */
function readList(value: string): string[] {
  const inBrackets = /^\s*\[(.*)\]\s*$/s.exec(value)?.[1]
  const items = inBrackets !== undefined ? inBrackets.split(',') : value.split(/\n\s*-\s|^\s*-\s|,/)
  return items.flatMap((item) => unquote(item).split(/\s+(?=#)/)).filter(Boolean)
}

/** Puts the year first. Wherever people write dots, they begin with the day, with slashes and hyphens only outside of the USA. */
const yearFirst = (date: string, isDayFirst: boolean) =>
  date.replace(/^(\d\d?)([./-])(\d\d?)\2(\d{4})/, (_, first, sign, second, year) =>
    sign === '.' || first > 12 || (isDayFirst && second <= 12)
      ? `${year}-${second}-${first}`
      : `${year}-${first}-${second}`,
  )

/** `languages` begin with the one of Quenzo, and go on with those of the browser, which know the user's country. */
export function writesDayFirst(languages: string): boolean {
  const [, preferred = 'en', ...others] = languages.split(',').map((tag) => tag.replace(/;.*/, '').trim())
  const withCountry = others.find((language) => language.startsWith(`${preferred}-`))
  try {
    return new Intl.DateTimeFormat(withCountry ?? preferred).formatToParts()[0]?.type === 'day'
  } catch {
    return false
  }
}

const dayOf = (date: string) => date.slice(0, 10)

/** Converts the user's local time, as which UTC getters would read it. */
export type FromLocal = (local: number) => number

const time = /\d:\d/
const timeWithoutZone = /[T\s]\d\d?:[\d:.]+(?:\s*[ap]m)?$/i

/** "Room 1204" and "Sprint 2024" are no dates, though the browser reads them as such. */
const otherWordFirst =
  /^\D*\b(?!mon|tue|wed|thu|fri|sat|sun|jan|feb|mar|apr|may|jun|jul|aug|sep|oct|nov|dec)[a-z]{3}/i

/** Reads a time without a zone as the user's: in the service's zone, a late evening could be another day. */
function readDate(text: string, fromLocal?: FromLocal): Date | undefined {
  // "Sprint 4" would be a day in April.
  if (!/\d{4}/.test(text) || otherWordFirst.test(text)) return undefined
  const isLocal = fromLocal && timeWithoutZone.test(text)
  // A day alone is the same day from Hawaii to Auckland then.
  const zones = isLocal ? ['Z', ' UTC'] : time.test(text) ? [''] : [' 10:00 UTC', '']
  const date = zones.map((zone) => new Date(text + zone)).find((date) => !Number.isNaN(date.getTime()))
  return date && isLocal ? new Date(fromLocal(date.getTime())) : date
}

const createdKeys = new Set([
  'created',
  'created_at',
  'createdat',
  'date',
  'date-created',
  'creation-date',
  'created time',
])
const updatedKeys = new Set([
  ...['updated', 'updated_at', 'updatedat', 'modified', 'lastmod'],
  ...['last-modified', 'date-modified', 'last edited time'],
])

const isDay = /^["']?date["']?:/i

/** The note of an appointment would stand on top of all lists until then. Today may have begun elsewhere. */
function isPast(date: string): boolean {
  const tomorrow = Date.now() + 24 * 60 * 60 * 1000
  return (readDate(date)?.getTime() ?? Infinity) < tomorrow
}

/** Parses the front matter of a text. */
export function readProperties(source: string, fromLocal?: FromLocal, isDayFirst = false): Properties {
  const properties = head.exec(source)?.[0]
  if (!properties) return { tags: [], rest: '', text: source }
  const text = source.slice(properties.length).replace(/^\n+/, '')
  const read: Properties = { tags: [], rest: '', text }
  const lines = properties.trimEnd().split('\n').slice(1, -1).join('\n')
  let created = ''
  const entries = lines.split(/\n(?=[^\s\]}-])/)
  const rest = new Set<string>()
  // The day of a task or birthday comes last: others say when the note was written.
  for (const entry of entries.toSorted((one, other) => Number(isDay.test(one)) - Number(isDay.test(other)))) {
    const [, name = '', value = ''] = /^([^:#\n]+):(.*)$/s.exec(entry) ?? []
    const key = unquote(name).toLowerCase()
    const date = yearFirst(unquote(value), isDayFirst)
    if (key === 'title' && unquote(value) && !unquote(value).includes('\n')) read.title ??= unquote(value)
    else if (key === 'tags' || key === 'tag') read.tags.push(...readList(value))
    else if (createdKeys.has(key) && isPast(date) && (!created || dayOf(date) === dayOf(created))) {
      // Many notes have the day twice, and only the longer one says the time.
      if (date.length > created.length) created = date
    } else if (updatedKeys.has(key) && !read.updatedAt && readDate(date)) {
      read.updatedAt = readDate(date, fromLocal)
    } else if (name === '' || value.trim() !== '') rest.add(entry)
  }
  const kept = entries.filter((entry) => rest.has(entry)).join('\n')
  return { ...read, createdAt: readDate(created, fromLocal), rest: kept.trim() }
}
