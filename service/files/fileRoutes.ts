import { randomUUID } from 'node:crypto'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { basename, extname, parse } from 'node:path'
import type { UploadResult } from '../../src/contracts/files/upload.ts'
import { newId } from '../../src/contracts/sharedInputs.ts'
import { isDiskFull, withDiskReserve } from '../database/diskReserve.ts'
import type { Database } from '../database/openDatabase.ts'
import { answerJson, answerMessage, type Handler, readJson } from '../http/answers.ts'
import { logError } from '../http/logError.ts'
import { opensPage } from '../http/opensPage.ts'
import { isSong, type SongFile } from '../music/readSong.ts'
import { filesInUse } from '../notes/filesInUse.ts'
import { answerFile } from './answerFile.ts'
import type { FileStore } from './FileStore.ts'
import { fileHeaders } from './fileHeaders.ts'
import { filePath } from './filePath.ts'
import { findOwnFile } from './findOwnFile.ts'
import { withoutMetadata } from './metadata/withoutMetadata.ts'
import { receiveUpload, type Upload, UploadRefused } from './receiveUpload.ts'
import { restoreFiles } from './restoreFiles.ts'
import { canShrink } from './shrinkPicture.ts'
import { findOnDisk } from './storage/folderPlace.ts'
import { NoStorageAnswer, StorageFailure } from './storage/objectStore.ts'

export type FileOwner = { userId: string } | { status: number; message: string }

interface Files {
  database: Database
  files: FileStore
  maxMegabytes: number
  /** Returns the authenticated user, or why there is none. */
  ownerOf: (request: IncomingMessage) => Promise<FileOwner>
  /** Returns the file that a signed URL grants access to. */
  findShared: (request: IncomingMessage, url: URL) => Promise<(StoredFile & SongFile) | undefined>
  /** Returns the page of the share that a signed URL belongs to. */
  findSharePage: (url: URL) => Promise<string | undefined>
}

interface StoredFile {
  name: string
  mime: string
  storedAs: string
}

/** Form fields are strings; players expect a boolean and a number. */
function metadataOf(fields: Map<string, string>) {
  const seconds = fields.get('audioDurationSeconds')
  return {
    isUserVoiceRecording: fields.get('isUserVoiceRecording') === 'true' || undefined,
    audioDuration: fields.get('audioDuration'),
    audioDurationSeconds: seconds && Number.isFinite(Number(seconds)) ? Number(seconds) : undefined,
  }
}

/** Programs go by the ending of a picture that people have saved: WebP named .jpg doesn't open in some. */
function namedAs(picture: string, name: string) {
  const ending = extname(picture)
  return { name: parse(name).name + ending, mime: ending === '.jpg' ? 'image/jpeg' : 'image/webp' }
}

/** Handles /api/file. Files are private to their owner, unless a ticket opens them. */
export function fileRoutes({
  database,
  files,
  maxMegabytes,
  ownerOf,
  findShared,
  findSharePage,
}: Files): Handler {
  /** A client whose answer was lost sends the file again under the same id. It is stored once. */
  async function enter(ownerId: string, { fields, ...upload }: Upload): Promise<UploadResult> {
    const { data: id = randomUUID() } = newId.safeParse(fields.get('id'))
    const row = { ...upload, id, ownerId, noteId: null, position: 0, createdAt: Date.now() }
    const folder = database
      .selectFrom('resourceFolder')
      .select('id')
      .where('ownerId', '=', ownerId)
      .where('id', '=', fields.get('folderId') ?? '')
    const stored = await database.transaction().execute(async (transaction) => {
      await transaction
        .insertInto('file')
        .values({
          ...row,
          folderId: folder,
          modifiedAt: Number.parseInt(fields.get('lastModified') ?? '', 10) || null,
          metadataJson: JSON.stringify(metadataOf(fields)),
        })
        .onConflict((conflict) => conflict.column('id').doNothing())
        .execute()
      // Somebody may have taken it for a stray file, and put it into the trash.
      await restoreFiles(transaction, ownerId, [id])
      return transaction
        .selectFrom('file')
        .select(['name', 'mime', 'size', 'storedAs', 'folderId'])
        .where('id', '=', id)
        .where('ownerId', '=', ownerId)
        .executeTakeFirst()
    })
    if (!stored) throw new UploadRefused(409, "This file can't be stored under its id.")
    if (stored.storedAs !== upload.storedAs) await files.remove(upload.storedAs)
    const { name, mime, size, folderId } = stored
    return { id, fileName: name, filePath: filePath(stored), type: mime, size, folderId }
  }

  async function upload(ownerId: string, request: IncomingMessage, response: ServerResponse) {
    try {
      const received = await receiveUpload(request, files, maxMegabytes)
      const result = await enter(ownerId, received).catch(async (error) => {
        await files.remove(received.storedAs)
        throw error
      })
      answerJson(response, 200, result)
    } catch (error) {
      if (error instanceof UploadRefused) return answerMessage(response, error.status, error.message)
      if (!isDiskFull(error) && !(error instanceof StorageFailure)) throw error
      logError(error)
      if (error instanceof StorageFailure) return answerMessage(response, 502, error.message)
      answerMessage(response, 507, 'The service has no room left for this file')
    }
  }

  /**
   * Deletes a file that is removed from a note, or only detaches it if another note has it or a text shows it.
   * Idempotent: succeeds if the file doesn't exist.
   */
  async function remove(ownerId: string, request: IncomingMessage, response: ServerResponse) {
    const { attachment_path, note_id } = await readJson(request)
    const file = await findOwnFile(database, ownerId, String(attachment_path))
    const noteId = note_id === undefined ? file?.noteId : String(note_id)
    const isOfOther = file && file.noteId !== null && file.noteId !== noteId
    if (file && !isOfOther && (await filesInUse(database, ownerId)).has(file.storedAs)) {
      await database.updateTable('file').set({ noteId: null }).where('id', '=', file.id).execute()
    } else if (file && !isOfOther) {
      await database.deleteFrom('file').where('id', '=', file.id).execute()
      await files.remove(file.storedAs)
    }
    const isKept = (await findOwnFile(database, ownerId, String(attachment_path))) !== undefined
    answerJson(response, 200, { isKept })
  }

  async function show(ownerId: string, request: IncomingMessage, response: ServerResponse, url: URL) {
    const file = await findOwnFile(database, ownerId, url.pathname)
    if (!file) return answerMessage(response, 404, 'Not found')
    await send(file, request, response, url).catch((error) => {
      // An export would leave the file out, as one that can never be read.
      if (!(error instanceof NoStorageAnswer)) throw error
      logError(error)
      answerMessage(response, 503, error.message)
    })
  }

  /** Returns the path of the cover or the smaller copy that is asked for, if there is one. */
  async function pictureFor({ storedAs, mime }: StoredFile, asks: (option: string) => boolean) {
    if (asks('cover')) return files.coverOf(storedAs)
    const copy = (['thumbnail', 'page', 'preview'] as const).find(asks)
    return copy && canShrink(mime) ? files.copyOf(storedAs, copy) : undefined
  }

  const findOriginal = ({ storedAs }: StoredFile) => files.find(storedAs)

  /** Others don't learn where a photo or recording was taken, with what and by whom. Songs keep their titles. */
  async function findForOthers(file: SongFile) {
    const original = await files.find(file.storedAs)
    return original && !(await isSong(files, file)) ? withoutMetadata(file.storedAs, original) : original
  }

  async function send(
    file: StoredFile,
    request: IncomingMessage,
    response: ServerResponse,
    url: URL,
    find = findOriginal,
  ) {
    const asks = (option: string) => url.searchParams.get(option) === 'true'
    const picture = await pictureFor(file, asks)
    // A song without a cover is no picture itself.
    if (!picture && asks('cover')) return answerMessage(response, 404, 'Not found')
    const content = await (picture ? findOnDisk(picture) : find(file))
    if (!content) return answerMessage(response, 404, 'Not found')
    const shown = picture ? namedAs(picture, file.name) : file
    // Stored names are unique, so the name serves as the ETag.
    const tag = picture ? basename(picture) : file.storedAs
    await answerFile(request, response, content, tag, fileHeaders(shown, asks('download')))
  }

  return async (request, response, url) => {
    const shared = await findShared(request, url)
    if (shared) return send(shared, request, response, url, () => findForOthers(shared))
    // If the link of a page has ended, people who open a file from it read why on that page.
    const page = opensPage(request) && (await findSharePage(url))
    if (page) {
      response.writeHead(302, { location: page }).end()
      return
    }
    const owner = await ownerOf(request)
    if (!('userId' in owner)) return answerMessage(response, owner.status, owner.message)
    const ownerId = owner.userId
    const route = `${request.method} ${url.pathname}`
    if (route === 'POST /api/file/upload') return upload(ownerId, request, response)
    if (route === 'POST /api/file/delete') return withDiskReserve(() => remove(ownerId, request, response))
    if (request.method === 'GET' || request.method === 'HEAD') return show(ownerId, request, response, url)
    answerMessage(response, 404, 'Not found')
  }
}
