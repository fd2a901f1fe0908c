/** Kinds that hold no scripts. A sandbox around them would only keep the browser's PDF view away. */
const scriptless = /^(image\/(?!svg)|audio\/|video\/|application\/pdf$)/

/** encodeURIComponent leaves a few signs that have a meaning in this header. */
const encodeName = (name: string) =>
  encodeURIComponent(name.toWellFormed()).replace(/['()*]/g, (sign) => `%${sign.charCodeAt(0).toString(16)}`)

/**
 * Files come from anywhere and open on the address of the user's own notes: a page or a drawing must not run
 * scripts there, and no file may pass for another kind than it was stored as.
 */
export function fileHeaders(file: { name: string; mime: string }, download: boolean): Record<string, string> {
  return {
    'content-type': file.mime.startsWith('text/') ? `${file.mime}; charset=utf-8` : file.mime,
    'content-disposition': `${download ? 'attachment' : 'inline'}; filename*=UTF-8''${encodeName(file.name)}`,
    'x-content-type-options': 'nosniff',
    ...(scriptless.test(file.mime) ? {} : { 'content-security-policy': 'sandbox' }),
  }
}
