import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { useVoiceInput } from './useVoiceInput.ts'
import { writeOn } from './writeOn.ts'

const looks = {
  idle: { tooltip: 'voice-input', icon: 'tabler:microphone' },
  asking: { tooltip: 'voice-input', icon: 'tabler:microphone' },
  recording: { tooltip: 'stop-recording', icon: 'tabler:square', classNames: { icon: 'text-danger' } },
  transcribing: { tooltip: 'transcribing', icon: 'tabler:microphone' },
}

/** Dictates text for the next question. */
export function VoiceButton(size: { size: number; containerSize: number }) {
  const { state, toggle } = useVoiceInput()
  return (
    <IconButton
      {...size}
      {...looks[state]}
      loading={state === 'transcribing'}
      onClick={() => {
        // The next Enter sends what was said.
        if (state === 'recording') writeOn()
        void toggle()
      }}
    />
  )
}
