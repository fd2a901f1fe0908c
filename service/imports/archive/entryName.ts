import { type Entry, getFileNameLowLevel } from 'yauzl'

function decode(entry: Entry): string {
  // macOS writes UTF-8 without setting the flag, and Chinese Windows uses GB 18030.
  for (const encoding of ['utf-8', 'gb18030']) {
    try {
      return new TextDecoder(encoding, { fatal: true }).decode(entry.fileNameRaw)
    } catch {
      // Try the next one.
    }
  }
  return getFileNameLowLevel(entry.generalPurposeBitFlag, entry.fileNameRaw, entry.extraFields, false)
}

/** Returns a normalized path without "..". Folders end with "/". */
export function entryPath(entry: Entry): string {
  const names = decode(entry).normalize().replaceAll('\\', '/').split('/')
  const isFolder = names.at(-1) === ''
  const path = names.filter((name) => name !== '' && name !== '.' && name !== '..').join('/')
  return isFolder ? `${path}/` : path
}

/** Metadata files of applications and operating systems. A note's name may start with a dot, such as ".NET.md". */
export const isHidden = (path: string) =>
  /(?:^|\/)(?:\.[^/]*|__MACOSX)\//.test(path) ||
  /(?:^|\/)(?:\._[^/]*|\.ds_store|\.localized|thumbs\.db|desktop\.ini)$/i.test(path)
