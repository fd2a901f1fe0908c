/** How Windows writes texts, and names in archives, by language. Those that are missing have the first encodings. */
const countries = [
  // Detection takes some texts in these languages for Baltic or Turkish ones.
  { languages: 'af is nl', texts: 'windows-1252', names: 'cp850' },
  { languages: 'cs hr hu pl ro sk sl', texts: 'windows-1250', names: 'cp852' },
  { languages: 'az tr', texts: 'windows-1254', names: 'cp857' },
  { languages: 'be bg mk ru sr uk', texts: 'windows-1251', names: 'cp866' },
  { languages: 'el', texts: 'windows-1253', names: 'cp737' },
  { languages: 'he', texts: 'windows-1255', names: 'cp862' },
  { languages: 'ar fa ur', texts: 'windows-1256', names: 'cp720' },
  { languages: 'et lt lv', texts: 'windows-1257', names: 'cp775' },
  { languages: 'zh', texts: 'GB18030', names: 'GB18030' },
  { languages: 'ja', texts: 'Shift_JIS', names: 'cp932' },
  { languages: 'ko', texts: 'EUC-KR', names: 'cp949' },
  { languages: 'zh-tw zh-hk zh-mo zh-hant', texts: 'Big5', names: 'cp950' },
  { languages: 'th', texts: 'windows-874', names: 'cp874' },
  { languages: 'vi', texts: 'windows-1258', names: 'cp1258' },
]

/** Where two fit a name equally well, the first one wins. */
export const nameEncodings = countries.map(({ names }) => names)

/** The encoding of names on a system whose texts have this one. */
export const nameEncodingOf = (encoding: string) =>
  countries.find(({ texts }) => texts === encoding)?.names ?? 'cp850'

export const isLatin = (encoding: string) => /^(?:windows-125[02478]|cp85[027]|cp775|cp1258)$/.test(encoding)

/** The encodings of texts in these languages, in their order. They are written as in the header "accept-language". */
export function encodingsOf(languages: string): string[] {
  const find = (tag: string) => countries.find((country) => country.languages.split(' ').includes(tag))
  const tags = languages.toLowerCase().match(/[a-z]+(?:-[a-z]+)?/g) ?? []
  return [...new Set(tags.flatMap((tag) => (find(tag) ?? find(tag.replace(/-.*/, '')))?.texts ?? []))]
}
