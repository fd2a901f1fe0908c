/** Types without scripts. A sandbox would break the browser's PDF viewer. */
const scriptless = /^(image\/(?!svg)|audio\/|video\/|application\/pdf$)/

/** encodeURIComponent doesn't escape these, but they are special in this header. */
const encodeName = (name: string) =>
  encodeURIComponent(name.toWellFormed()).replace(/['()*]/g, (sign) => `%${sign.charCodeAt(0).toString(16)}`)

/**
 * Files are untrusted and served from the application's origin: HTML and SVG must not run scripts, and browsers must
 * not sniff types.
 */
export function fileHeaders(file: { name: string; mime: string }, download: boolean): Record<string, string> {
  return {
    'content-type': file.mime.startsWith('text/') ? `${file.mime}; charset=utf-8` : file.mime,
    'content-disposition': `${download ? 'attachment' : 'inline'}; filename*=UTF-8''${encodeName(file.name)}`,
    'x-content-type-options': 'nosniff',
    ...(scriptless.test(file.mime) ? {} : { 'content-security-policy': 'sandbox' }),
  }
}
