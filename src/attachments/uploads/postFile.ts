import type { UploadResult } from '../../contracts/files/upload.ts'
import { createLimiter } from '../../platform/createLimiter.ts'
import { randomUuid } from '../../platform/randomUuid.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { handleUnauthorized } from '../../stores/user/handleUnauthorized.ts'
import { translations } from '../../texts/translations.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'
import { assertOwnSession } from '../../transport/session/ownSession.ts'
import { UploadRefused } from './uploadErrorMessage.ts'
import { abortWhenStuck, countTimeouts } from './uploadTimeout.ts'

/** More would use up the browser's connections, and block all other requests. */
const inTurn = createLimiter(3)

/** Uploads a file after those that were added before, and fails with them on a dead connection. */
export function postFile(...upload: Parameters<typeof send>) {
  const timeouts = countTimeouts()
  return inTurn(() => {
    if (countTimeouts() > timeouts) throw new Error('upload timed out')
    return send(...upload)
  })
}

class ConnectionBroken extends Error {}

/** Large files show their progress in a toast. */
async function send(
  file: File,
  fields: Record<string, string> = {},
  onProgress?: (percent: number) => void,
): Promise<Partial<UploadResult>> {
  const form = new FormData()
  form.append('file', file)
  for (const [name, value] of Object.entries({ id: randomUuid(), ...fields })) form.append(name, value)
  await assertOwnSession()
  const progress = RootStore.Get(ToastPlugin).setSizeThreshold(40).uploadProgress(file)
  const upload = () =>
    new Promise<Partial<UploadResult>>((resolve, reject) => {
      // `fetch` does not report upload progress.
      const request = new XMLHttpRequest()
      request.open('POST', apiUrl('/api/file/upload'))
      request.withCredentials = true
      request.upload.onprogress = (event) => {
        progress.onUploadProgress(event)
        onProgress?.(percentOf(event))
      }
      request.onerror = () => reject(new ConnectionBroken('upload failed'))
      request.onabort = () => reject(new Error('upload timed out'))
      request.onload = () => {
        try {
          resolve(parseResponse(request))
        } catch (error) {
          reject(error)
        }
      }
      abortWhenStuck(request, file.size)
      request.send(form)
    })
  try {
    const result = await upload().catch(async (error) => {
      if (!(error instanceof ConnectionBroken)) throw error
      // The service may have the file, which it stores once under its id, and only the answer was lost.
      await assertOwnSession()
      return upload()
    })
    progress.endUpload('success')
    return result
  } catch (error) {
    progress.endUpload('failure')
    handleUnauthorized(error)
    throw error
  }
}

const percentOf = ({ loaded, total }: ProgressEvent) =>
  total > 0 ? Math.min(Math.round((loaded / total) * 100), 100) : 0

function parseResponse({ status, responseText }: XMLHttpRequest): Partial<UploadResult> {
  if (status >= 200 && status < 300) return JSON.parse(responseText)
  if (status === 401) throw new Error('Unauthorized')
  const reason = reasonIn(responseText) ?? (status === 413 && translations.t('file-too-large-for-server'))
  throw reason ? new UploadRefused(reason, status) : new Error(`upload failed (${status})`)
}

/** The words of the service. A proxy in between answers with a page. */
function reasonIn(responseText: string): string | undefined {
  try {
    const { error } = JSON.parse(responseText)
    return typeof error === 'string' ? error : undefined
  } catch {
    return undefined
  }
}
