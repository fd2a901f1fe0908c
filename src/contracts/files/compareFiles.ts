const { compare } = new Intl.Collator('en', { numeric: true })

interface Named {
  id: string
  name: string
}

/** The order of the files in a folder: 2 before 10. */
export const compareFiles = (a: Named, b: Named) =>
  compare(a.name, b.name) || Number(a.id > b.id) - Number(a.id < b.id)
