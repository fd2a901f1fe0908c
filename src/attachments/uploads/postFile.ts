import type { UploadResult } from '../../contracts/upload.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'
import { assertOwnSession } from '../../transport/session/ownSession.ts'

/** Uploads a file. Large ones show their progress in a toast. */
export async function postFile(
  file: File,
  fields: Record<string, string> = {},
): Promise<Partial<UploadResult>> {
  const form = new FormData()
  form.append('file', file)
  for (const [name, value] of Object.entries(fields)) form.append(name, value)
  await assertOwnSession()
  const progress = RootStore.Get(ToastPlugin).setSizeThreshold(40).uploadProgress(file)
  try {
    const result = await new Promise<Partial<UploadResult>>((resolve, reject) => {
      // `fetch` does not report upload progress.
      const request = new XMLHttpRequest()
      request.open('POST', apiUrl('/api/file/upload'))
      request.withCredentials = true
      request.upload.onprogress = progress.onUploadProgress
      request.onerror = () => reject(new Error('upload failed'))
      request.onload = () => {
        try {
          resolve(parseResponse(request))
        } catch (error) {
          reject(error)
        }
      }
      request.send(form)
    })
    progress.endUpload('success')
    return result
  } catch (error) {
    progress.endUpload('failure')
    throw error
  }
}

function parseResponse({ status, responseText }: XMLHttpRequest): Partial<UploadResult> {
  if (status < 200 || status >= 300) throw new Error(`upload failed (${status})`)
  return JSON.parse(responseText)
}
