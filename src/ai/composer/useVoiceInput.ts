import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { microphoneProblem } from '../../attachments/recorder/microphoneProblem.ts'
import { randomUuid } from '../../platform/randomUuid.ts'
import { pauseSounds } from '../../platform/sounds.ts'
import { useIsMounted } from '../../platform/useIsMounted.ts'
import { whenComposed } from '../../platform/whenComposed.ts'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { forAssistant, type WaitingFile, waitingFiles } from '../../stores/unsent/waitingFiles.ts'
import { handleUnauthorized } from '../../stores/user/handleUnauthorized.ts'
import { UserStore } from '../../stores/user/UserStore.ts'
import { translations } from '../../texts/translations.ts'
import { transcribeRecording } from '../../transport/aiRequests.ts'
import { RequestRefused } from '../../transport/readErrorMessage.ts'

/** Milliseconds. */
const longestRecording = 5 * 60_000

const formats = ['audio/webm;codecs=opus', 'audio/mp4', 'audio/ogg;codecs=opus']

type VoiceState = 'idle' | 'asking' | 'recording' | 'transcribing'

/** Records speech and adds its text to the composer. Leaving the page ends the recording, which is still transcribed. */
export function useVoiceInput() {
  const [state, setState] = useState<VoiceState>('idle')
  const recorder = useRef<MediaRecorder>(undefined)
  const isMounted = useIsMounted()
  const setMounted = (next: VoiceState) => isMounted.current && setState(next)

  useEffect(() => () => recorder.current?.stop(), [])
  useEffect(() => void transcribeLeft(), [])

  const finish = useEffectEvent(async (id: string, recording: Blob) => {
    if (!waitingFiles.isExpected(id)) return
    setMounted('transcribing')
    await transcribe(keepOnDevice(id, recording))
    setMounted('idle')
  })

  async function toggle() {
    if (state === 'recording') return recorder.current?.stop()
    if (state !== 'idle') return
    if (!navigator.mediaDevices?.getUserMedia || !('MediaRecorder' in window)) {
      return showError(window.isSecureContext ? 'recording-not-supported' : 'microphone-needs-https')
    }
    // Prevents a second request while the browser's permission prompt is open.
    setState('asking')
    try {
      const stream = await navigator.mediaDevices.getUserMedia({ audio: true })
      if (!isMounted.current) return stopTracks(stream)
      // The microphone would hear them.
      pauseSounds()
      const id = randomUuid()
      recorder.current = record(stream, (recording) => {
        recorder.current = undefined
        void finish(id, recording)
      })
      waitingFiles.expect(id)
      setState('recording')
    } catch (error) {
      setMounted('idle')
      showError(microphoneProblem(error))
    }
  }
  return { state, toggle }
}

const stopTracks = (stream: MediaStream) => {
  for (const track of stream.getTracks()) track.stop()
}

function record(stream: MediaStream, onStop: (recording: Blob) => void): MediaRecorder {
  const mimeType = formats.find((format) => MediaRecorder.isTypeSupported(format))
  const recorder = new MediaRecorder(stream, mimeType ? { mimeType } : undefined)
  const parts: Blob[] = []
  const timer = setTimeout(() => recorder.state === 'recording' && recorder.stop(), longestRecording)
  recorder.ondataavailable = ({ data }) => {
    if (data.size > 0) parts.push(data)
  }
  recorder.onstop = () => {
    clearTimeout(timer)
    stopTracks(stream)
    onStop(new Blob(parts, { type: recorder.mimeType || 'audio/webm' }))
  }
  recorder.start()
  return recorder
}

/** The page or the session may end before its words have come. */
function keepOnDevice(id: string, recording: Blob): WaitingFile {
  const file = new File([recording], 'speech', { type: recording.type })
  const speech = { id, noteId: forAssistant, file }
  waitingFiles.add(speech)
  return speech
}

const isSignedIn = () => RootStore.Get(UserStore).isLogin

/** What the service refuses is tried only once more, or it would be refused at every visit. */
async function transcribeLeft() {
  for (const speech of await waitingFiles.take(forAssistant).catch(() => [])) {
    const failure = await transcribe(speech)
    if (failure instanceof RequestRefused) await waitingFiles.remove(speech.id)
  }
}

/** Returns the error that it has shown, if any. */
async function transcribe(speech: WaitingFile): Promise<unknown> {
  try {
    const text = (await transcribeRecording(speech.file)).trim()
    await whenComposed()
    // The composer is empty by the time they are back.
    if (!isSignedIn()) return undefined
    void waitingFiles.remove(speech.id)
    if (!text) {
      showError('speech-not-heard')
      return undefined
    }
    const store = RootStore.Get(AiStore)
    const typed = store.input.trim()
    store.input = typed ? `${typed}\n${text}` : text
    return undefined
  } catch (error) {
    if (handleUnauthorized(error)) return undefined
    // Offer a retry, so that a lost connection doesn't lose minutes of speech.
    const message = (error instanceof Error && error.message) || translations.t('transcription-failed')
    const retry = () => void transcribe(speech)
    // A unique id, or the next failure would replace this toast and its button.
    RootStore.Get(ToastPlugin).errorAction(message, translations.t('retry'), retry, randomUuid())
    return error
  }
}

const showError = (key: string) => RootStore.Get(ToastPlugin).error(translations.t(key))
