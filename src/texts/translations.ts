import { createListeners } from '../platform/createListeners.ts'
import { keepTrying } from '../platform/keepTrying.ts'
import { sleep } from '../platform/sleep.ts'
import { loadDates } from './dates/georgian.ts'
import { detectLanguage, hasTexts, rememberLanguage, translationUrl } from './language.ts'

/** Milliseconds that a visit waits for the texts of its language before it starts in English. */
const patience = 3000

/** Told when texts can't be loaded. They are asked for until they arrive. */
export const failedLoading = createListeners()

class Translations {
  /** The one that was chosen. It may have no texts. */
  language = 'en'
  /** The last one chosen, whose texts may be on their way. */
  #next = 'en'
  readonly #texts = new Map<string, Map<string, string>>()
  readonly #requests = new Map<string, Promise<void>>()
  readonly #changes = createListeners()
  /** Calls back when other texts are shown. */
  readonly subscribe = this.#changes.subscribe

  /** The language of the texts on the page: English in place of one without any. */
  get resolvedLanguage(): string {
    return this.#texts.has(this.language) ? this.language : 'en'
  }

  /** `details` are the values to interpolate, or the default text. A `count` chooses the plural form. */
  readonly t = (key: string, details: string | Readonly<Record<string, unknown>> = {}): string => {
    const values = typeof details === 'string' ? { defaultValue: details } : details
    const text = this.#find(key, values.count) ?? String(values.defaultValue ?? key)
    return text.replace(/\{\{(\w+)\}\}/g, (place, name) => (name in values ? showValue(values[name]) : place))
  }

  #find(key: string, count: unknown): string | undefined {
    const shown = this.resolvedLanguage
    // A text that Simplified Chinese lacks falls back to the default beside its key, not to English.
    const texts = (shown === 'zh' ? [shown] : [shown, 'en']).flatMap((language) =>
      pluralEndings(language, count).map((ending) => this.textsOf(language).get(key + ending)),
    )
    return texts.find((text) => text !== undefined)
  }

  /** The texts shown before stay until those of the new language are there. */
  async changeLanguage(language: string) {
    this.#next = language
    rememberLanguage(language)
    // English only fills in for what a language lacks, which is much in Kabyle alone.
    const needsEnglish = !hasTexts(language) || language === 'kab'
    const english = language === 'zh' ? undefined : this.load('en')
    await Promise.all([
      this.load(language),
      Promise.race([loadDates(language), sleep(patience)]),
      needsEnglish && english,
    ])
    // Another one may have been chosen meanwhile.
    if (this.#next !== language) return
    this.language = language
    this.#changes.notify()
    if (!needsEnglish) void english?.then(() => this.#fillIn(language))
  }

  /** Screens show the keys of texts that neither had. A language without a singular never asks for `_one`. */
  #fillIn(language: string) {
    const own = this.textsOf(language)
    const isLacking = [...this.textsOf('en').keys()].some((key) => !key.endsWith('_one') && !own.has(key))
    if (isLacking) this.#changes.notify()
  }

  textsOf(language: string): ReadonlyMap<string, string> {
    return this.#texts.get(language) ?? new Map()
  }

  add(language: string, texts: Record<string, string>) {
    this.#texts.set(language, new Map(Object.entries(texts)))
    this.#requests.set(language, Promise.resolve())
  }

  /** Asks for the texts until they arrive: without them, screens would show their keys. */
  load(language: string): Promise<void> {
    if (!hasTexts(language)) return Promise.resolve()
    const request =
      this.#requests.get(language) ?? requestTexts(language).then((texts) => this.add(language, texts))
    this.#requests.set(language, request)
    return request
  }
}

/** All texts of the client. Components read them through `useTranslation`, other code calls `t` here. */
export const translations = new Translations()

/** Resolves when there are texts to show. */
export async function initTranslations() {
  const language = detectLanguage()
  translations.language = language
  const arrival = translations.changeLanguage(language)
  await Promise.race([arrival, sleep(patience)])
  if (translations.textsOf(language).size === 0) await Promise.race([arrival, translations.load('en')])
}

const requestTexts = (language: string) =>
  fetchTexts(language).catch(() => {
    failedLoading.notify()
    return keepTrying(() => fetchTexts(language))
  })

async function fetchTexts(language: string): Promise<Record<string, string>> {
  const response = await fetch(translationUrl(language))
  if (!response.ok) throw new Error(`No texts for ${language}`)
  return response.json()
}

/** The most exact one first. Portuguese has a form for 0 that `Intl` doesn't know. */
function pluralEndings(language: string, count: unknown): string[] {
  if (typeof count !== 'number') return ['']
  const form = `_${new Intl.PluralRules([language, 'en']).select(count)}`
  return [count === 0 ? '_zero' : form, form, '']
}

/** For `Intl`. Chromium has no Georgian and no Kabyle numbers, which look as in Polish. */
export const numberLanguages = () => [translations.resolvedLanguage, 'pl']

const showValue = (value: unknown): string =>
  typeof value === 'number' ? value.toLocaleString(numberLanguages()) : isolateName(String(value ?? ''))

/** Without this, a Hebrew name would turn round the English words beside it. Does in plain text what <bdi> does in markup. */
function isolateName(name: string): string {
  const isRightToLeft = /[\u0590-\u08ff]/.test(name)
  const isOther = isRightToLeft !== (translations.resolvedLanguage === 'ar')
  // A single word needs no help. User names and addresses are copied, and would no longer work.
  const isPhrase = /\p{L}/u.test(name) && /[^\p{L}\p{N}_]/u.test(name) && !name.startsWith('http')
  return isOther && isPhrase ? `\u2068${name}\u2069` : name
}
