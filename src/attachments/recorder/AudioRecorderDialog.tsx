import './recorder.css'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { clamp } from '../../platform/clamp.ts'
import { pauseSounds } from '../../platform/sounds.ts'
import { useAskBeforeUnload } from '../../platform/useAskBeforeUnload.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { onceSignedOut } from '../../transport/event.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import { DialogStandaloneStore } from '../../ui/overlays/dialogs/DialogStandaloneStore.tsx'
import { TipsPopover } from '../../ui/overlays/dialogs/TipsPopover.tsx'
import { toDuration } from '../uploads/getAudioDuration.ts'
import { keepRecording } from './keepRecording.ts'
import { levelCount, measureLevel } from './levelMeter.ts'
import { microphoneProblem } from './microphoneProblem.ts'
import { useAudioRecorder, wasMicrophoneAllowed } from './useAudioRecorder.ts'
import { type VoiceRecording, voiceRecording } from './voiceRecording.ts'

interface AudioRecorderDialogProps {
  /** Empty for a new note. */
  noteId: string
  onComplete: (file: VoiceRecording) => void
  onCancel: () => void
}

/** Records a voice note. It starts at once if the microphone could be used before. */
export function AudioRecorderDialog({ noteId, onComplete, onCancel }: AudioRecorderDialogProps) {
  const elapsed = useRef(0)
  const isSaved = useRef(false)
  const [kept] = useState(() => keepRecording(noteId))
  const save = (recording: Blob) => {
    // If the session has ended, the upload says so while the dialog is still closing, and `leave` would save it again.
    if (isSaved.current) return
    isSaved.current = true
    onComplete(voiceRecording(recording, Math.floor(elapsed.current / 1000), kept.id))
  }
  const { isRecording, recordingBlob, startRecording, stopRecording, leaveRecording } = useAudioRecorder({
    onPart: kept.add,
    onLeft: save,
  })
  const [hasPermission, setPermission] = useState(wasMicrophoneAllowed)
  const [isStarting, setStarting] = useState(false)
  const [problem, setProblem] = useState<string>()
  const [stream, setStream] = useState<MediaStream>()

  const start = async () => {
    setStarting(true)
    setProblem(undefined)
    // The microphone would hear them, and the dialog covers the buttons that stop them.
    pauseSounds()
    try {
      const opened = await startRecording()
      if (!opened) return
      setStream(opened)
      setPermission(true)
    } catch (error) {
      console.warn('The microphone could not be opened:', error)
      setPermission(false)
      setProblem(microphoneProblem(error))
    }
    setStarting(false)
  }
  const startAtOnce = useEffectEvent(() => {
    if (hasPermission) void start()
  })
  useEffect(() => startAtOnce(), [])
  useKeepOpen(isRecording || recordingBlob !== undefined)

  // The sign-in screen mounts the dialog anew, which would lose the recording and begin another one.
  const leave = useEffectEvent(() => {
    if (recordingBlob) return save(recordingBlob)
    leaveRecording()
    onCancel()
  })
  useEffect(() => onceSignedOut(() => leave()), [])

  const cancel = () => {
    stopRecording()
    kept.forget()
    onCancel()
  }
  if (!hasPermission)
    return <PermissionRequest {...{ problem, isStarting }} onStart={start} onCancel={cancel} />
  return (
    <Recording
      stream={isRecording ? stream : undefined}
      elapsed={elapsed}
      onStop={stopRecording}
      onCancel={cancel}
      onSave={recordingBlob && (() => save(recordingBlob))}
    />
  )
}

/** While there is a recording, only the buttons close the dialog: Escape, Back or a press beside it would lose it. */
function useKeepOpen(hasRecording: boolean) {
  useAskBeforeUnload(hasRecording)
  useEffect(() => {
    const dialog = RootStore.Get(DialogStandaloneStore)
    // Closing resets it. The microphone may open while the dialog is fading, and the next one would keep it.
    dialog.preventClose = dialog.isOpen && hasRecording
  }, [hasRecording])
}

interface PermissionRequestProps {
  /** Why the last attempt failed, as a translation key. */
  problem?: string
  isStarting: boolean
  onStart: () => void
  onCancel: () => void
}

function PermissionRequest({ problem, isStarting, onStart, onCancel }: PermissionRequestProps) {
  const { t } = useTranslation()
  return (
    <div className="recorder">
      <span className="recorder-microphone">
        <IconlyFlatIcon name="microphone" width={32} />
      </span>
      <h2>{t('microphone-access-required')}</h2>
      <p>{t('to-record-audio-notes-we-need-permission-to-access-your-microphone')}</p>
      {problem && (
        <p role="alert" className="recorder-problem">
          {t(problem)}
        </p>
      )}
      <div className="recorder-actions">
        <Button onClick={onCancel}>{t('cancel')}</Button>
        <Button variant="primary" isLoading={isStarting} onClick={onStart}>
          {t('grant-microphone-permission')}
        </Button>
      </div>
    </div>
  )
}

interface RecordingProps {
  /** Undefined before and after the recording. */
  stream?: MediaStream
  /** Receives the length in milliseconds. */
  elapsed: { current: number }
  onStop: () => void
  onCancel: () => void
  /** Undefined until the recording is complete. */
  onSave?: () => void
}

function Recording({ stream, elapsed, onStop, onCancel, onSave }: RecordingProps) {
  const { t } = useTranslation()
  const meter = useRef<HTMLDivElement>(null)
  const clock = useRef<HTMLSpanElement>(null)
  useEffect(() => {
    if (!stream) return
    const startedAt = performance.now()
    const levels = Array<number>(levelCount).fill(0)
    const stopMeter = measureLevel(stream, (level) => {
      levels.shift()
      levels.push(level)
      // Without React: this runs at every frame.
      for (const [index, bar] of [...(meter.current?.children ?? [])].entries()) {
        if (bar instanceof HTMLElement) bar.style.height = `${clamp(levels[index] ?? 0, 8, 100)}%`
      }
      elapsed.current = performance.now() - startedAt
      if (clock.current) clock.current.textContent = clockText(elapsed.current)
    })
    return () => {
      // Frames are rare in a page that is not visible.
      elapsed.current = performance.now() - startedAt
      if (clock.current) clock.current.textContent = clockText(elapsed.current)
      stopMeter()
    }
  }, [stream, elapsed])

  return (
    <div className="recorder" data-recording={stream !== undefined || undefined}>
      <h2>{t('recording')}</h2>
      <span className="recorder-status">{stream ? 'REC' : t('stop')}</span>
      <div ref={meter} className="recorder-meter" aria-hidden="true">
        {Array.from({ length: levelCount }, (_, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the bars never change places
          <span key={index} />
        ))}
      </div>
      <span ref={clock} role="timer" className="recorder-clock">
        {clockText(0)}
      </span>
      {/* Names what the button below does. Further up it would pass for the state. */}
      <p>{t(stream ? 'stop' : 'save')}</p>
      {stream ? (
        <button type="button" className="recorder-stop" aria-label={t('stop')} onClick={onStop}>
          <IconlyFlatIcon name="stop" width={28} />
        </button>
      ) : (
        <div className="recorder-actions">
          <TipsPopover content={t('delete-unsaved-recording')} onConfirm={onCancel}>
            <Button>
              <IconlyFlatIcon name="trash" width={18} />
              {t('cancel')}
            </Button>
          </TipsPopover>
          <Button variant="primary" disabled={!onSave} onClick={onSave}>
            <IconlyFlatIcon name="check" width={18} />
            {t('save')}
          </Button>
        </div>
      )}
    </div>
  )
}

/** Minutes, seconds and hundredths, "03:07.42". */
function clockText(milliseconds: number): string {
  const hundredths = Math.floor(milliseconds / 10)
  const { duration } = toDuration(Math.floor(hundredths / 100))
  return `${duration}.${String(hundredths % 100).padStart(2, '0')}`
}
