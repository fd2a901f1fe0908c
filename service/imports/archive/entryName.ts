import { isUtf8 } from 'node:buffer'
import iconv from 'iconv-lite'
import { type Entry, getFileNameLowLevel } from 'yauzl'
import { composed } from '../../../src/contracts/composed.ts'
import { isSystemFile } from '../../../src/contracts/files/isSystemFile.ts'
import { nameOf } from './ArchiveFile.ts'
import { findEncoding, isUnicode } from './decodeText.ts'
import { nameEncodingOf, nameEncodings } from './windowsEncodings.ts'
import type { Writing } from './writing.ts'

/** The id of a field that holds the name in UTF-8. */
const unicodeName = 0x7075

const isMarkedUnicode = ({ generalPurposeBitFlag }: Entry) => (generalPurposeBitFlag & 0x800) !== 0
const isFromUnix = ({ versionMadeBy }: Entry) => versionMadeBy >> 8 === 3

export const hasOldNames = (entries: readonly Entry[]) =>
  entries.some(({ fileNameRaw }) => !isUtf8(fileNameRaw))

/** Decodes the names of an archive, which all come from the system that wrote its texts. */
export function readNames(entries: readonly Entry[], writing?: Writing): string[] {
  const raw = entries.map(({ fileNameRaw }) => fileNameRaw)
  const others = raw.filter((name) => !isUtf8(name))
  // Many programs write UTF-8 without setting the flag. On Windows, a few names look like UTF-8 by chance.
  const areUnicode = isUnicode(Buffer.concat(raw))
  const codePage = (writing && findCodePage(others, writing)) ?? 'cp850'
  return entries.map((entry) => {
    const { fileNameRaw, generalPurposeBitFlag, extraFields } = entry
    const isUnicode = areUnicode || isMarkedUnicode(entry) || isFromUnix(entry)
    if (isUnicode && isUtf8(fileNameRaw)) return fileNameRaw.toString()
    if (extraFields.some(({ id }) => id === unicodeName)) {
      return getFileNameLowLevel(generalPurposeBitFlag, fileNameRaw, extraFields, false)
    }
    return iconv.decode(fileNameRaw, codePage)
  })
}

/** Symbols, and Greek or Cyrillic letters in a Latin word. */
const misread = /[\p{Sc}\p{So}\p{C}]|(?<=[a-z])[\p{Script=Greek}\p{Script=Cyrillic}]/giu

/** The code page that gives the names the most letters of the texts, and few that look wrong, or else that of the texts. */
function findCodePage(names: readonly Buffer[], { letters, encodings }: Writing): string | undefined {
  const scores = nameEncodings.map((codePage) => {
    const text = names.map((name) => iconv.decode(name, codePage)).join('/')
    const signs = text.match(/\P{ASCII}/gu) ?? []
    const known = signs.filter((sign) => letters.has(sign.toLowerCase()))
    const wrong = text.match(misread) ?? []
    return { codePage, score: (known.length - wrong.length) / signs.length }
  })
  const [best] = scores.sort((a, b) => b.score - a.score)
  if (best && best.score > 0) return best.codePage
  const words = names.map((name) => name.toString('latin1').replace(/\.\w+$/, '')).join('/')
  const { known, possible } = encodings
  return findEncoding(Buffer.from(words, 'latin1'), {
    known: known && nameEncodingOf(known),
    possible: possible.map(nameEncodingOf),
  })
}

/** Returns a normalized path without "..". Folders end with "/". */
export function entryPath(name: string): string {
  const names = composed(name).replaceAll('\\', '/').split('/')
  const isFolder = names.at(-1) === ''
  const path = names.filter((name) => name !== '' && name !== '.' && name !== '..').join('/')
  return isFolder ? `${path}/` : path
}

/** Metadata files of applications and operating systems. A note's name may start with a dot, such as ".NET.md". */
export const isHidden = (path: string) =>
  /(?:^|\/)(?:\.[^/]*|__MACOSX)\//.test(path) || isSystemFile(nameOf(path))
