import { type Entry, getFileNameLowLevel } from 'yauzl'

function decode(entry: Entry): string {
  // Archives from a Mac hold UTF-8 without saying so, and those from a Chinese Windows its own encoding.
  for (const encoding of ['utf-8', 'gb18030']) {
    try {
      return new TextDecoder(encoding, { fatal: true }).decode(entry.fileNameRaw)
    } catch {
      // Tried with the next one.
    }
  }
  return getFileNameLowLevel(entry.generalPurposeBitFlag, entry.fileNameRaw, entry.extraFields, false)
}

/** The path of an entry with nothing in it that leads elsewhere. A folder's ends with "/". */
export function entryPath(entry: Entry): string {
  const names = decode(entry).normalize().replaceAll('\\', '/').split('/')
  const isFolder = names.at(-1) === ''
  const path = names.filter((name) => name !== '' && name !== '.' && name !== '..').join('/')
  return isFolder ? `${path}/` : path
}

/** What programs and systems leave in a folder for themselves. A note's name may begin with a dot: ".NET.md". */
export const isHidden = (path: string) =>
  /(?:^|\/)(?:\.[^/]*|__MACOSX)\//.test(path) ||
  /(?:^|\/)(?:\._[^/]*|\.ds_store|\.localized|thumbs\.db|desktop\.ini)$/i.test(path)
