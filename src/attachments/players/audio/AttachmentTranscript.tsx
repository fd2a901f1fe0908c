import { observer } from 'mobx-react-lite'
import { useContext } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { LoadingIcon } from '../../../ui/controls/loading/LoadingIcon.tsx'
import { ComposedNote } from '../../actions/ComposedNote.ts'
import type { ComposerFile } from '../../ComposerFile.ts'
import { insertedTranscripts, requestTranscription, transcriptions } from './transcriptions.ts'

/** The transcript of an audio file, or the state of the transcription. */
export const AttachmentTranscript = observer(function AttachmentTranscript({ file }: { file: ComposerFile }) {
  const { t } = useTranslation()
  const isComposed = useContext(ComposedNote) !== undefined
  const { attachmentId: id, metadata, transcriptInContent } = file
  const current = id === undefined ? undefined : transcriptions.get(id)
  const { status, text } = current ?? metadata?.transcription ?? {}
  const retry = async (id: string) => {
    await requestTranscription(id)
    // The next edit of a saved note must not add the words unseen. They stay with the file.
    if (!isComposed) insertedTranscripts.add(id)
  }
  if (!status || status === 'unconfigured') return null
  if (status === 'completed')
    return (
      !transcriptInContent &&
      text && (
        <p className="transcript" dir="auto">
          {text}
        </p>
      )
    )
  if (current?.status === 'pending') {
    return (
      <p role="status" className="transcript">
        <LoadingIcon size={14} /> {t('transcribing')}
      </p>
    )
  }
  return (
    <p role="status" className="transcript">
      {t(status === 'pending' ? 'transcription-interrupted' : 'transcription-failed')}
      {id !== undefined && (
        <button type="button" className="transcript-retry" onClick={() => void retry(id)}>
          {t('retry')}
        </button>
      )}
    </p>
  )
})
