import { useEffect, useRef, useState } from 'react'
import { finishBeforeReload } from '../../platform/beforeReload.ts'
import { deviceStorage } from '../../platform/deviceStorage.ts'

const permissionKey = 'microphone_permission_granted'

/** Whether the microphone could be opened the last time. The browser may have changed its mind since. */
export const wasMicrophoneAllowed = () => deviceStorage.get(permissionKey) === 'true'

const voice = { echoCancellation: true, noiseSuppression: true, autoGainControl: true }

/** One attempt to record. It ends when another one replaces it. */
interface Session {
  recorder?: MediaRecorder
  stream?: MediaStream
  /** The component unmounts, but the recording is wanted. */
  isLeft?: boolean
}

interface RecorderEvents {
  /** Called every few seconds, and at the end, with what was recorded since, and the seconds so far. */
  onPart: (part: Blob, seconds: number) => void
  /** Called with the recording after `leaveRecording`. */
  onLeft: (recording: Blob) => void
}

/** Records from the microphone, which is released with the end of the recording and when the component unmounts. */
export function useAudioRecorder({ onPart, onLeft }: RecorderEvents) {
  const [isRecording, setRecording] = useState(false)
  /** The finished recording. */
  const [recordingBlob, setRecordingBlob] = useState<Blob>()
  const current = useRef<Session>(undefined)

  const stopRecording = () => release(current)
  useEffect(() => () => release(current), [])

  /** Stops, and calls `onLeft` with the recording, also after the component has unmounted. */
  const leaveRecording = () => {
    const session = current.current
    if (session) session.isLeft = true
    const { recorder } = session ?? {}
    if (recorder) {
      finishBeforeReload(new Promise((resolve) => recorder.addEventListener('stop', resolve, { once: true })))
    }
    release(current)
  }

  /** Resolves to the stream, or to undefined if it was stopped meanwhile. Rejects if the microphone can't be opened. */
  const startRecording = async (): Promise<MediaStream | undefined> => {
    if (current.current) return undefined
    const session: Session = {}
    current.current = session
    try {
      const stream = await navigator.mediaDevices.getUserMedia({ audio: voice })
      session.stream = stream
      if (current.current !== session) {
        end(session)
        return undefined
      }
      deviceStorage.set(permissionKey, 'true')
      session.recorder = record(stream, onPart, (recording) => {
        end(session)
        if (current.current === session) current.current = undefined
        if (session.isLeft) return onLeft(recording)
        setRecordingBlob(recording)
        setRecording(false)
      })
      setRecordingBlob(undefined)
      setRecording(true)
      return stream
    } catch (error) {
      end(session)
      if (current.current === session) current.current = undefined
      deviceStorage.remove(permissionKey)
      throw error
    }
  }
  return { isRecording, recordingBlob, startRecording, stopRecording, leaveRecording }
}

function release(current: { current: Session | undefined }) {
  const session = current.current
  current.current = undefined
  if (session) end(session)
}

/** Stops the recorder, which then hands over what it has, and switches the microphone off. */
function end({ recorder, stream }: Session) {
  if (recorder && recorder.state !== 'inactive') recorder.stop()
  for (const track of stream?.getTracks() ?? []) track.stop()
}

const preferredTypes = ['audio/webm;codecs=opus', 'audio/webm', 'audio/mp4', 'audio/ogg;codecs=opus']

/** Milliseconds after which the browser hands over the next part of a recording. */
const partLength = 100

/** Milliseconds between the calls of `onPart`. */
const storeInterval = 5000

/** `onStop` is also called when the microphone is unplugged. */
function record(
  stream: MediaStream,
  onPart: RecorderEvents['onPart'],
  onStop: (recording: Blob) => void,
): MediaRecorder {
  const mimeType = preferredTypes.find((type) => MediaRecorder.isTypeSupported(type)) ?? ''
  const recorder = new MediaRecorder(stream, { mimeType, audioBitsPerSecond: 128_000 })
  const parts: Blob[] = []
  const startedAt = performance.now()
  const reported = { count: 0, at: startedAt }
  recorder.ondataavailable = ({ data }) => {
    if (data.size > 0) parts.push(data)
    const now = performance.now()
    // The last part has no other to wait for.
    const isDue = recorder.state === 'inactive' || now - reported.at >= storeInterval
    if (!isDue || parts.length === reported.count) return
    onPart(
      new Blob(parts.slice(reported.count), { type: recorder.mimeType }),
      Math.floor((now - startedAt) / 1000),
    )
    Object.assign(reported, { count: parts.length, at: now })
  }
  recorder.onstop = () => {
    const type = recorder.mimeType || mimeType || parts[0]?.type || 'audio/webm'
    onStop(new Blob(parts, { type }))
  }
  recorder.start(partLength)
  return recorder
}
