import type { SlateEditor, TElement } from 'platejs'
import { useSyncExternalStore } from 'react'
import type { ComposerFile } from '../../../attachments/ComposerFile.ts'
import { createListeners } from '../../../platform/createListeners.ts'

export interface MediaUpload {
  file: File
  /** In percent. */
  progress: number
}

const uploads = new Map<string, MediaUpload>()
/** Places whose last upload has failed, until a send was stopped for them. */
const failed = new Set<string>()
const { subscribe, notify } = createListeners()

/** The upload into a placeholder. It goes on while the placeholder is not mounted. */
export const useMediaUpload = (placeholderId: string): MediaUpload | undefined =>
  useSyncExternalStore(subscribe, () => uploads.get(placeholderId))

export const isUploading = (placeholderId: string) => uploads.has(placeholderId)

function setUpload(placeholderId: string, upload: MediaUpload | undefined) {
  if (upload) uploads.set(placeholderId, upload)
  else uploads.delete(placeholderId)
  notify()
}

interface UploadEvents {
  /** The id of the element that waits for the file. The next file for it replaces one that could not be uploaded. */
  place: string
  onProgress?: (percent: number) => void
  /** Puts the stored file into the text. A note that is being sent waits for that. */
  onStored: (file: ComposerFile) => void
  /** Called before a note that is being sent learns of the failure. */
  onFailed?: () => void
  /** Of a drawing: the path of its earlier version, which leaves the note with the text. Empty if there is none. */
  replaces?: string
}

/** Uploads a file for the text of a note. Rejects if that fails. */
export type UploadIntoText = (file: File, events: UploadEvents) => Promise<unknown>

export interface Uploader {
  uploadIntoText: UploadIntoText
  /** Stores a drawing on the device while people still work on it. Without a file, forgets the last. */
  keepUnfinished: (drawing: Pick<UploadEvents, 'place' | 'replaces'>, file?: File) => void
  /** A note that is being sent waits for this, too. */
  sendAfter: (task: Promise<unknown>) => void
}

const uploaders = new WeakMap<SlateEditor, Uploader>()

/** Called by the composer, to which the files in its text belong. */
export const setUploader = (editor: SlateEditor, uploader: Uploader) => uploaders.set(editor, uploader)

export const keepUnfinished = (editor: SlateEditor, ...drawing: Parameters<Uploader['keepUnfinished']>) =>
  uploaders.get(editor)?.keepUnfinished(...drawing)

export const sendAfter = (editor: SlateEditor, task: Promise<unknown>) =>
  uploaders.get(editor)?.sendAfter(task)

export async function uploadIntoText(
  editor: SlateEditor,
  file: File,
  events: Omit<UploadEvents, 'onFailed'>,
) {
  const uploader = uploaders.get(editor)
  if (!uploader) throw new Error('No composer')
  failed.delete(events.place)
  await uploader.uploadIntoText(file, { ...events, onFailed: () => failed.add(events.place) })
}

/** Uploads a file for a placeholder. Rejects if that fails. */
export async function uploadFor(
  editor: SlateEditor,
  placeholderId: string,
  file: File,
  onStored: UploadEvents['onStored'],
) {
  setUpload(placeholderId, { file, progress: 0 })
  const onProgress = (progress: number) => setUpload(placeholderId, { file, progress })
  try {
    await uploadIntoText(editor, file, { place: placeholderId, onProgress, onStored })
  } finally {
    setUpload(placeholderId, undefined)
  }
}

/** Whether files are missing in the text because their upload failed. Returns true only once for each failure. */
export function takeFailedUploads(editor: SlateEditor): boolean {
  const match = { type: ['placeholder', 'excalidraw'] }
  const entries = editor.api.nodes<TElement>({ at: [], voids: true, match })
  const ids = [...entries].map(([{ placeholderId, id }]) => String(placeholderId ?? id))
  return ids.filter((id) => failed.delete(id)).length > 0
}
