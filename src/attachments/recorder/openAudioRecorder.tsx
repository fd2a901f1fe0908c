import { translations } from '../../texts/translations.ts'
import { onDemand } from '../../ui/onDemand.tsx'
import { preloadDialog } from '../../ui/overlays/dialogs/DialogRenderer.tsx'
import { DialogStandaloneStore } from '../../ui/overlays/dialogs/DialogStandaloneStore.tsx'
import type { VoiceRecording } from './voiceRecording.ts'

const AudioRecorderDialog = onDemand(
  async () => (await import('./AudioRecorderDialog.tsx')).AudioRecorderDialog,
)

/** Call it once the editor has loaded: people also record without a connection. */
export function loadAudioRecorder() {
  preloadDialog()
  void AudioRecorderDialog.whenLoaded()
}

/** Lets the user record a voice note, for a new note unless an id is given. The callback is not called if they cancel. */
export function openAudioRecorder(onRecorded: (file: VoiceRecording) => void, noteId = '') {
  const close = DialogStandaloneStore.show({
    size: 'sm',
    placement: 'center',
    onlyContent: true,
    // A finger that opened it with a long press is lifted beside it.
    isDismissable: false,
    // Names the dialog.
    title: translations.t('recording'),
    content: (
      <AudioRecorderDialog
        noteId={noteId}
        onComplete={(file) => {
          close()
          onRecorded(file)
        }}
        onCancel={() => close()}
      />
    ),
  })
}
