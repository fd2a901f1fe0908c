const prefix = '/api/file/'

/** Where pages find a stored file: the same text in an upload's answer, in a note's attachment and in links. */
export const filePath = (file: { storedAs: string }) => `${prefix}${file.storedAs}`

/** The stored name that such a path means, or undefined when it cannot mean one. */
export function storedNameOf(path: string): string | undefined {
  const name = path.startsWith(prefix) ? path.slice(prefix.length) : ''
  return /^[\w-]+(\.\w+)?$/.test(name) ? name : undefined
}
