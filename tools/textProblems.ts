/** The texts of one language by their keys. The plural forms of a counted text end in `_one`, `_few` and the like. */
export type Texts = Readonly<Record<string, string>>

const pluralEnding = /_(zero|one|two|few|many)$/

export const baseKey = (key: string) => key.replace(pluralEnding, '')

/** Faults that readers would see. A missing translation is none: English fills in. */
export function textProblems(language: string, texts: Texts, english: Texts): string[] {
  const forms = pluralForms(language)
  const counted = new Set(
    [...Object.keys(english), ...Object.keys(texts)].filter((key) => baseKey(key) !== key).map(baseKey),
  )
  return Object.entries(texts).flatMap(([key, text]) => {
    const source = english[baseKey(key)]
    if (source === undefined) return `English has no "${key}"`
    const problems: string[] = []
    const expected = placeholders(source)
    const own = placeholders(text)
    const unknown = own.filter((name) => !expected.includes(name))
    // "One note" needs no number, but Russian uses the same form for 21.
    const isSingleNumber = forms.get(key.slice(baseKey(key).length + 1)) === 1
    const lost = expected.filter((name) => !own.includes(name) && !(name === 'count' && isSingleNumber))
    if (unknown.length > 0) problems.push(`"${key}" has an unknown {{${unknown.join('}}, {{')}}}`)
    if (lost.length > 0) problems.push(`"${key}" has lost {{${lost.join('}}, {{')}}}`)
    if (counted.has(key)) {
      const missing = [...forms.keys()].filter((form) => form !== 'other' && !(`${key}_${form}` in texts))
      if (missing.length > 0) problems.push(`"${key}" lacks the plural form ${missing.join(', ')}`)
    }
    return problems
  })
}

export const lacksIn = (texts: Texts, english: Texts) =>
  Object.keys(english).filter((key) => baseKey(key) === key && !(key in texts))

const placeholders = (text: string) => [...text.matchAll(/\{\{\s*(\w+)\s*\}\}/g)].map(([, name = '']) => name)

/** The forms that a language uses for things people count, with how many numbers below 1,000 each of them serves. */
function pluralForms(language: string): Map<string, number> {
  const rules = new Intl.PluralRules(language)
  const forms = new Map<string, number>()
  for (let count = 0; count < 1000; count++) {
    const form = rules.select(count)
    forms.set(form, (forms.get(form) ?? 0) + 1)
  }
  return forms
}
