import type { UploadResult } from '../../contracts/upload.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/Toast.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'
import { assureOwnSession } from '../../transport/ownSession.ts'

function readAnswer({ status, responseText }: XMLHttpRequest): Partial<UploadResult> {
  if (status < 200 || status >= 300) throw new Error(`upload failed (${status})`)
  return JSON.parse(responseText)
}

/** Gives a file to the service. Large ones show how far they are. */
export async function postFile(file: File, fields: Record<string, string>): Promise<Partial<UploadResult>> {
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
