import { isUtf8 } from 'node:buffer'
import { type Entry, getFileNameLowLevel } from 'yauzl'
import { composed } from '../../../src/contracts/composed.ts'
import { isWestern } from './readText.ts'

/** What Windows uses for names in Western Europe, from byte 128 on. */
const codePage850 =
  'ÇüéâäàåçêëèïîìÄÅÉæÆôöòûùÿÖÜø£Ø×ƒ' +
  'áíóúñÑªº¿®¬½¼¡«»░▒▓│┤ÁÂÀ©╣║╗╝¢¥┐' +
  '└┴┬├─┼ãÃ╚╔╩╦╠═╬¤ðÐÊËÈıÍÎÏ┘┌█▄¦Ì▀' +
  'ÓßÔÒõÕµþÞÚÛÙýÝ¯´\u00AD±‗¾¶§÷¸°¨·¹³²■\u00A0'

/** The id of a field that holds the name in UTF-8. */
const unicodeName = 0x7075

const decodeWestern = (name: Buffer) =>
  name.toString('latin1').replace(/[\x80-\xff]/g, (sign) => codePage850.charAt(sign.charCodeAt(0) - 128))

/** Decodes the names of an archive, which all come from the same system. */
export function readNames(entries: readonly Entry[]): string[] {
  const others = entries.map(({ fileNameRaw }) => fileNameRaw).filter((name) => !isUtf8(name))
  const areWestern = isWestern(Buffer.concat(others.flatMap((name) => [name, Buffer.from('/')])))
  return entries.map(({ fileNameRaw, generalPurposeBitFlag, extraFields }) => {
    // macOS writes UTF-8 without setting the flag.
    if (isUtf8(fileNameRaw)) return fileNameRaw.toString()
    if (extraFields.some(({ id }) => id === unicodeName)) {
      return getFileNameLowLevel(generalPurposeBitFlag, fileNameRaw, extraFields, false)
    }
    const chinese = areWestern ? '' : new TextDecoder('gb18030').decode(fileNameRaw)
    return chinese && !chinese.includes('\uFFFD') ? chinese : decodeWestern(fileNameRaw)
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
  /(?:^|\/)(?:\.[^/]*|__MACOSX)\//.test(path) ||
  /(?:^|\/)(?:\._[^/]*|\.ds_store|\.localized|thumbs\.db|desktop\.ini)$/i.test(path)
