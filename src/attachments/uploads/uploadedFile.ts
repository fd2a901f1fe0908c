import type { UploadResult } from '../../contracts/upload.ts'
import { getFileExtension, getFileType } from '../../stores/files/fileKind.ts'
import type { DraftAttachment } from '../../stores/notes/noteDrafts.ts'
import { PromiseState } from '../../stores/PromiseState.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/Toast.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'
import { assureOwnSession } from '../../transport/ownSession.ts'
import type { ComposerFile } from '../ComposerFile.ts'
import { getAudioDuration } from './getAudioDuration.ts'

async function upload(source: File, item: ComposerFile): Promise<string> {
  if (!item.audioDuration) {
    const measured = await getAudioDuration(source)
    item.audioDuration = measured?.duration ?? null
    item.audioDurationSeconds = measured?.durationSeconds ?? null
  }
  const fields: Record<string, string> = {}
  if (item.audioDuration) fields.audioDuration = item.audioDuration
  if (item.audioDurationSeconds) fields.audioDurationSeconds = String(item.audioDurationSeconds)
  const { fileName, filePath, type, id } = await postFile(source, fields)
  if (fileName) item.name = fileName
  if (!filePath) throw new Error('Upload did not return a file path')
  if (type) item.type = type
  if (id) item.attachmentId = id
  return filePath
}

/** A file that somebody has just added. It is shown at once, and uploads when its promise is called. */
export function uploadedFile(source: File, { isEmbedded }: { isEmbedded: boolean }): ComposerFile {
  const { name, size, type } = source
  const item: ComposerFile = {
    name,
    size,
    type,
    previewType: getFileType(type, name),
    extension: getFileExtension(name) ?? '',
    preview: URL.createObjectURL(source),
    uploadPromise: new PromiseState({ function: () => upload(source, item), autoAlert: false }),
    uploadTask: Promise.resolve(),
    isUserVoiceRecording: false,
    audioDuration: null,
    audioDurationSeconds: null,
    isEmbedded,
    transcriptInContent: false,
    metadata: null,
    uploadError: false,
    isSubmitted: false,
  }
  return item
}

/** The browser holds a whole file for as long as it has an address inside the page. */
export function releasePreview({ preview }: ComposerFile) {
  if (preview.startsWith('blob:')) URL.revokeObjectURL(preview)
}

const missingIds = ['', 'undefined', 'null']

/** Whether the service has the file, so that a note can name it. */
export const isStored = ({ attachmentId, uploadPromise, uploadError }: ComposerFile): boolean =>
  !uploadError && Boolean(uploadPromise.value) && !missingIds.includes((attachmentId ?? '').trim())

/** How a draft names the file. */
export const toDraftAttachment = (file: ComposerFile): DraftAttachment => ({
  name: file.name,
  path: file.uploadPromise.value ?? '',
  type: file.type,
  size: file.size,
  attachmentId: file.attachmentId,
})

function readAnswer({ status, responseText }: XMLHttpRequest): Partial<UploadResult> {
  if (status < 200 || status >= 300) throw new Error(`upload failed (${status})`)
  return JSON.parse(responseText)
}

/** Gives a file to the service. Large ones show how far they are. */
async function postFile(file: File, fields: Record<string, string>): Promise<Partial<UploadResult>> {
  const form = new FormData()
  form.append('file', file)
  for (const [name, value] of Object.entries(fields)) form.append(name, value)
  await assureOwnSession()
  const watched = RootStore.Get(ToastPlugin).setSizeThreshold(40).uploadProgress(file)
  try {
    const answer = await new Promise<Partial<UploadResult>>((resolve, reject) => {
      // The browser reports the progress of no other kind of request.
      const request = new XMLHttpRequest()
      request.open('POST', apiUrl('/api/file/upload'))
      request.withCredentials = true
      request.upload.onprogress = watched.onUploadProgress
      request.onerror = () => reject(new Error('upload failed'))
      request.onload = () => {
        try {
          resolve(readAnswer(request))
        } catch (error) {
          reject(error)
        }
      }
      request.send(form)
    })
    watched.endUpload('success')
    return answer
  } catch (error) {
    watched.endUpload('failure')
    throw error
  }
}
