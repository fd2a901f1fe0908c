const prefix = '/api/file/'

/** The URL path of a stored file, in upload responses, attachments and Markdown. */
export const filePath = (file: { storedAs: string }) => `${prefix}${file.storedAs}`

/** Returns the stored name in a file's URL path, or undefined if the path is invalid. */
export function storedNameOf(path: string): string | undefined {
  const name = path.startsWith(prefix) ? path.slice(prefix.length) : ''
  return /^[\w-]+(\.\w+)?$/.test(name) ? name : undefined
}
