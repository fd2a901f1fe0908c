/** A spreadsheet puts its cells on the clipboard as a table and as a picture of it. The table is the one to paste. */
export const hasCopiedWords = (html: string) =>
  html !== '' && new DOMParser().parseFromString(html, 'text/html').body.textContent.trim() !== ''
