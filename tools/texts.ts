// The texts of the client, one file a language.
// `node tools/texts.ts KEY "English" "简体" "繁體"` adds or changes one. The other languages lose theirs if the English
// has changed: English fills in until somebody translates it anew.
// `node tools/texts.ts KEY_one "English"` gives the English of a counted text for one thing.
// Without arguments it reports what is wrong in any file, and what each language lacks.
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { hasTexts, type Language, languages } from '../src/texts/language.ts'
import { baseKey, lacksIn, type Texts, textProblems } from './textProblems.ts'

/** Written with each change. Everybody else's texts may lag behind. */
const sources: readonly Language[] = ['en', 'zh', 'zh-TW']

const shippedLanguages = languages.filter(hasTexts)

const fileOf = (language: string) => `public/locales/${language}/translation.json`

const read = (language: string): Texts => JSON.parse(readFileSync(fileOf(language), 'utf8'))

function write(language: string, texts: Texts) {
  const sorted = Object.fromEntries(Object.entries(texts).sort(([a], [b]) => (a < b ? -1 : 1)))
  mkdirSync(`public/locales/${language}`, { recursive: true })
  writeFileSync(fileOf(language), `${JSON.stringify(sorted, null, 2)}\n`)
}

function change(key: string, texts: readonly string[]) {
  const isNew = read('en')[key] !== texts[0]
  for (const [index, text] of texts.entries()) {
    const language = sources[index]
    if (language) write(language, { ...read(language), [key]: text })
  }
  if (!isNew) return
  for (const language of shippedLanguages) {
    if (sources.includes(language)) continue
    const kept = Object.entries(read(language)).filter(([own]) => baseKey(own) !== baseKey(key))
    write(language, Object.fromEntries(kept))
  }
}

function report() {
  const english = read('en')
  for (const language of shippedLanguages) {
    const texts = read(language)
    const lacks = lacksIn(texts, english)
    const isSource = sources.includes(language)
    const problems = textProblems(language, texts, english)
    if (isSource) problems.push(...lacks.map((key) => `"${key}" is missing`))
    for (const problem of problems) console.error(`${fileOf(language)}: ${problem}`)
    if (problems.length > 0) process.exitCode = 1
    if (!isSource && lacks.length > 0) console.log(`${language} lacks ${lacks.length}: ${lacks.join(', ')}`)
  }
}

const [key, ...texts] = process.argv.slice(2)
if (key === undefined) report()
else if (texts.length === (baseKey(key) === key ? sources.length : 1)) change(key, texts)
else {
  console.error(
    `Give one text for each of: ${sources.join(', ')}. For one of several plural forms, only the English.`,
  )
  process.exitCode = 1
}
