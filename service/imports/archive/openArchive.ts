import { createWriteStream } from 'node:fs'
import { join } from 'node:path'
import { Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import { crc32 } from 'node:zlib'
import { type Entry, openPromise, type ZipFile } from 'yauzl'
import type { FromLocal } from '../convert/frontMatter.ts'
import { type ArchiveFile, ImportRefused } from './ArchiveFile.ts'
import { entryPath, hasOldNames, isHidden, readNames } from './entryName.ts'
import { readWriting, type Writing } from './writing.ts'

interface Archive {
  files: ArchiveFile[]
  /** Total size as declared by the archive. Entries that exceed their declared size fail when read. */
  expandedBytes: number
}

/** Fails at the end of a damaged entry, which the reader of archives doesn't notice. */
async function* withCheck(source: AsyncIterable<Buffer>, checksum: number) {
  let sum = 0
  for await (const chunk of source) {
    sum = crc32(chunk, sum)
    yield chunk
  }
  if (sum !== checksum) throw new Error('This file is damaged.')
}

const noDate = Date.UTC(1980, 0, 2)

/** Fields with a time in UTC, from Unix and from Windows. Without them, an entry has the time of its packer's clock. */
const timeFields = [0x5455, 0x000a]

function readTime(entry: Entry, fromLocal: FromLocal): Date {
  const time = entry.getLastModDate({ timezone: 'UTC' })
  return entry.extraFields.some(({ id }) => timeFields.includes(id))
    ? time
    : new Date(fromLocal(time.getTime()))
}

interface ReadOptions {
  /** Those of the user, the preferred one first. */
  languages: string
  fromLocal: FromLocal
  hasParts: boolean
}

interface FileOptions extends ReadOptions {
  path: string
  oldEncodings: ArchiveFile['oldEncodings']
}

function toFile(zip: ZipFile, entry: Entry, options: FileOptions): ArchiveFile {
  const { path, hasParts, oldEncodings, fromLocal } = options
  const modifiedAt = readTime(entry, fromLocal)
  return {
    path,
    size: entry.uncompressedSize,
    crc32: entry.crc32,
    modifiedAt: modifiedAt.getTime() > noDate ? modifiedAt : new Date(),
    comment: entry.fileCommentRaw.toString('utf8'),
    oldEncodings,
    open: async () =>
      // The entries of a part have checksums of their own, and most may be whole.
      hasParts && isPart(path)
        ? zip.openReadStreamPromise(entry)
        : Readable.from(withCheck(await zip.openReadStreamPromise(entry), entry.crc32), {
            objectMode: false,
          }),
  }
}

async function readEntries(archive: string, options: ReadOptions): Promise<Archive> {
  const zip = await openPromise(archive, { lazyEntries: true, autoClose: false, decodeStrings: false }).catch(
    () => {
      throw new ImportRefused('SCAN_FAILED_UNREADABLE')
    },
  )
  const files: ArchiveFile[] = []
  let expandedBytes = 0
  try {
    const entries: Entry[] = []
    for await (const entry of zip.eachEntry()) entries.push(entry)
    let reading: Promise<Writing> | undefined
    const getWriting = () => {
      reading ??= readWriting(zip, entries, options.languages)
      return reading
    }
    const oldEncodings = async () => (await getWriting()).encodings
    const names = readNames(entries, hasOldNames(entries) ? await getWriting() : undefined)
    for (const [index, entry] of entries.entries()) {
      const path = entryPath(names[index] ?? '')
      expandedBytes = Math.min(expandedBytes + entry.uncompressedSize, Number.MAX_SAFE_INTEGER)
      if (path.endsWith('/') || path === '' || isHidden(path)) continue
      if (entry.isEncrypted()) throw new ImportRefused('SCAN_FAILED_PASSWORD')
      files.push(toFile(zip, entry, { ...options, path, oldEncodings }))
    }
  } catch (error) {
    throw error instanceof ImportRefused ? error : new ImportRefused('SCAN_FAILED_UNREADABLE')
  }
  return { files, expandedBytes }
}

/** Large exports are split into nested archives. Other nested archives are attachments. */
const isPart = (path: string) => /-Part-\d+\.zip$/i.test(path)

/** Removes a common root folder. */
function unwrap(files: ArchiveFile[]): ArchiveFile[] {
  const [first = ''] = files[0]?.path.split('/') ?? []
  if (!files.every(({ path }) => path.startsWith(`${first}/`))) return files
  return files.map((file) => ({ ...file, path: file.path.slice(first.length + 1) }))
}

/** Removes the folders in which people have packed an export of Quenzo again, perhaps beside other files. */
function unwrapExport(files: ArchiveFile[]): ArchiveFile[] {
  const list = files.find(({ path }) => path.endsWith('/details/all/1.json'))?.path ?? ''
  const folder = list.replace('details/all/1.json', '')
  return files.map((file) =>
    file.path.startsWith(folder) ? { ...file, path: file.path.slice(folder.length) } : file,
  )
}

/** Renames duplicates of a path, which would overwrite each other. */
function withOwnPaths(files: readonly ArchiveFile[]): ArchiveFile[] {
  const used = new Map<string, number>()
  return files.map((file) => {
    let { path } = file
    while (used.has(path)) {
      const number = used.get(path) ?? 1
      used.set(path, number + 1)
      path = path.replace(/(?=(?:\.\w{1,10})?$)/, ` (${number})`)
    }
    used.set(path, 1)
    return { ...file, path }
  })
}

interface OpenOptions extends ReadOptions {
  /** Where nested archives are unpacked. */
  folder: string
  isOwn: boolean
  maxExpandedBytes: number
}

export async function openArchive(
  archive: string,
  { folder, isOwn, maxExpandedBytes, ...options }: OpenOptions,
): Promise<Archive> {
  const { hasParts } = options
  const refuseTooLarge = (size: number) => {
    if (size > maxExpandedBytes) throw new ImportRefused('BLOCKED_EXPANDED_SIZE')
  }
  const outer = await readEntries(archive, options)
  refuseTooLarge(outer.expandedBytes)
  const parts = hasParts ? outer.files.filter(({ path }) => isPart(path)) : []
  const unwrapped = unwrap(outer.files.filter((file) => !parts.includes(file)))
  const files = isOwn ? unwrapExport(unwrapped) : unwrapped
  let { expandedBytes } = outer
  for (const [index, part] of parts.entries()) {
    const unpacked = join(folder, `part-${index}.zip`)
    await pipeline(await part.open(), createWriteStream(unpacked))
    const inner = await readEntries(unpacked, { ...options, hasParts: false })
    expandedBytes += inner.expandedBytes - part.size
    refuseTooLarge(expandedBytes)
    files.push(...inner.files)
  }
  return { files: withOwnPaths(parts.length > 0 ? unwrap(files) : files), expandedBytes }
}
