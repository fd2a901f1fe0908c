import type { Media } from '../../document/document.ts'

/** The name of a file, or else the last part of its address. */
export function mediaName({ name, url }: Pick<Media, 'name' | 'url'>): string {
  if (name) return name
  const part = url.slice(url.lastIndexOf('/') + 1)
  try {
    return decodeURI(part)
  } catch {
    // An unescaped "%", as in "100%.pdf".
    return part
  }
}
