import type { MouseEvent } from 'react'
import { openOrDownload } from '../stores/files/openOrDownload.ts'
import { apiUrl } from '../transport/apiOrigin.ts'
import type { ComposerFile } from './ComposerFile.ts'

/** For a press on a control in a card, which would open the note otherwise. */
export function downloadFile(event: MouseEvent, { uploadPromise, preview }: ComposerFile) {
  event.preventDefault()
  event.stopPropagation()
  openOrDownload(apiUrl(uploadPromise.value || preview))
}
