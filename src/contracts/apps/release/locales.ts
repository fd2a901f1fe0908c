import { isObject } from '../../isObject.ts'
import { byteLength } from '../runtimeLimits.ts'
import { sortedBy } from '../sorting.ts'

type Direction = 'ltr' | 'rtl'

/** The languages of a release, and the file of each. */
export interface LocaleIndex {
  version: 1
  defaultLocale: string
  locales: { locale: string; direction: Direction; resourceId: string }[]
}

/** The texts of an App in one language. */
export interface LocaleCatalog {
  version: 1
  locale: string
  direction: Direction
  messages: Record<string, string>
}

/** The usual form of a language tag. */
export function canonicalLocale(tag: string): string {
  try {
    const [locale] = Intl.getCanonicalLocales(tag)
    if (locale) return locale
  } catch {
    // Reported below.
  }
  throw new Error(`Invalid locale: ${tag}`)
}

const rightToLeft = ['ar', 'ckb', 'dv', 'fa', 'he', 'ks', 'ps', 'sd', 'ug', 'ur', 'yi']

export const localeDirection = (tag: string): Direction =>
  rightToLeft.includes(canonicalLocale(tag).split('-')[0] ?? '') ? 'rtl' : 'ltr'

/** The id of the file with an App's texts in a language. */
export const localeResourceId = (locale: string) => `locale.${locale.toLowerCase()}`

const hasDuplicates = (values: readonly string[]) => new Set(values).size < values.length

/** Returns the index in its usual form, or throws. Directions are computed, not trusted. */
export function validateLocaleIndex(index: unknown): LocaleIndex {
  const { defaultLocale: given, locales: items } = isObject(index) ? index : {}
  const defaultLocale = canonicalLocale(String(given))
  if (!Array.isArray(items) || items.length < 1 || items.length > 64) {
    throw new Error('Locale count budget exceeded')
  }
  const locales = items.map((item) => {
    const locale = canonicalLocale(String(item?.locale))
    const resourceId = String(item?.resourceId)
    if (!/^[a-z][a-z\d]*(?:[._-][a-z\d]+)*$/.test(resourceId)) {
      throw new Error(`Invalid locale resource ID: ${resourceId}`)
    }
    return { locale, direction: localeDirection(locale), resourceId }
  })
  const names = locales.map(({ locale }) => locale)
  if (hasDuplicates(names)) throw new Error('Duplicate locale after canonicalization')
  if (hasDuplicates(locales.map(({ resourceId }) => resourceId))) {
    throw new Error('Each locale must use a unique resource ID')
  }
  if (!names.includes('en')) throw new Error('English fallback locale is required')
  if (!names.includes(defaultLocale)) throw new Error('Default locale has no resource')
  return { version: 1, defaultLocale, locales: sortedBy(locales, ({ locale }) => locale) }
}

const mostMessages = 512
const mostBytes = { catalog: 262_144, message: 4096 }

// biome-ignore lint/suspicious/noControlCharactersInRegex: matches control characters on purpose
const controlCharacters = /[\0-\x08\x0b\x0c\x0e-\x1f\x7f\u202a-\u202e\u2066-\u2069]/
const placeholders = /\{\{ *[A-Za-z]\w* *\}\}/g

function checkMessage(key: string, text: string, locale: string) {
  if (!text || byteLength(text) > mostBytes.message) {
    throw new Error(`Message budget exceeded for ${key} in locale ${locale}`)
  }
  if (/[<>]/.test(text)) throw new Error(`Markup is not allowed in locale message ${key}`)
  if (controlCharacters.test(text)) {
    throw new Error(`Control or bidi override characters are not allowed in locale message ${key}`)
  }
  if (/\{\{|\}\}/.test(text.replace(placeholders, ''))) {
    throw new Error(`Invalid message syntax for ${key} in locale ${locale}`)
  }
}

/** Returns the catalog in its usual form, or throws. */
export function validateLocaleCatalog(catalog: unknown): LocaleCatalog {
  if (!isObject(catalog)) throw new Error('Locale resource must be an object')
  const { version, locale: tag, direction, messages } = catalog
  const members = Object.keys(catalog).sort().join()
  if (
    members !== 'direction,locale,messages,version' ||
    version !== 1 ||
    typeof tag !== 'string' ||
    !isObject(messages)
  ) {
    throw new Error('Invalid locale resource document')
  }
  const locale = canonicalLocale(tag)
  const expected = localeDirection(locale)
  if (direction !== expected) throw new Error(`Locale ${locale} has the wrong text direction`)
  const entries = sortedBy(Object.entries(messages), ([key]) => key)
  const isTooLarge = byteLength(JSON.stringify(messages)) > mostBytes.catalog
  if (entries.length < 1 || entries.length > mostMessages || isTooLarge) {
    throw new Error(`Locale catalog budget exceeded for ${locale}`)
  }
  const texts = entries.map(([key, text]) => {
    if (!/^[A-Za-z][\w.-]{0,127}$/.test(key) || typeof text !== 'string') {
      throw new Error(`Invalid locale message: ${key}`)
    }
    checkMessage(key, text, locale)
    return [key, text]
  })
  // Without a prototype: an App may ask for the text "constructor", which would be a function.
  const safe: Record<string, string> = Object.assign(Object.create(null), Object.fromEntries(texts))
  return { version: 1, locale, direction: expected, messages: safe }
}
