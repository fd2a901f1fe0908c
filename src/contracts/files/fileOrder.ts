import { requestedLocale } from '../apps/release/localeCandidates.ts'

interface Named {
  id: string
  name: string
}

/** Returns the order of the files in a folder, which is that of names in the language of the page: 2 before 10, and Chinese ones by sound. */
export function fileOrder(language = 'en') {
  const { compare } = new Intl.Collator([requestedLocale(language), 'en'], { numeric: true })
  return (a: Named, b: Named) => compare(a.name, b.name) || Number(a.id > b.id) - Number(a.id < b.id)
}
