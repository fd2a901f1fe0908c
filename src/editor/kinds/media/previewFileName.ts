/** The name under which a picture is downloaded: the end of its address. */
export function previewFileName(url: string): string {
  const path = URL.canParse(url, window.location.href) ? new URL(url, window.location.href).pathname : ''
  return path.split('/').findLast(Boolean) ?? 'image'
}
