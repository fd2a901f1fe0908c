import './addButton.css'
import { observer } from 'mobx-react-lite'
import {
  type CSSProperties,
  type MouseEvent,
  type Ref,
  useEffect,
  useImperativeHandle,
  useMemo,
  useRef,
} from 'react'
import { loadAudioRecorder, openAudioRecorder } from '../../attachments/recorder/openAudioRecorder.tsx'
import { newNoteDraft } from '../../composer/drafts/newNoteDraft.ts'
import { hasFilesLeft } from '../../composer/filesLeft.ts'
import { keepForNewNote, sendRecording, takeWaiting } from '../../composer/unfinishedFiles.ts'
import { focusOverlayEditor } from '../../editor/surface/caret/focusLastEditor.ts'
import { ShowEditQuenzoModel } from '../../notes/dialogs/ShowEditQuenzoModel.tsx'
import { feedConfig } from '../../notes/view/feedConfig.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { QuenzoEditor } from '../../screens/editorPreload.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { runWithToast } from '../../stores/notes/runWithToast.ts'
import { useFeedReady } from '../../stores/notes/useFeedReady.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { saveSetting } from '../../stores/user/saveSetting.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { event } from '../../transport/event.ts'
import { overlayBackManager, whenOverlaysIdle } from '../../ui/controls/back/OverlayBackManager.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import { transitionStyle } from '../../ui/overlays/motion/motionTransition.ts'
import { hapticTap } from '../swipe/hapticTap.ts'
import { buttonSize, margin, type Place, placeFromStored, toStored, windowSize } from './buttonPlace.ts'
import { useButtonDrag } from './useButtonDrag.ts'
import { useLongPress } from './useLongPress.ts'

const springy = transitionStyle({ duration: 0.75, bounce: 0.55, velocity: 0 })

/** Keeps the button visible in smaller windows. */
const insideView = ({ x, y }: Place): CSSProperties => ({
  left: `min(${x}px, 100vw - ${buttonSize + margin}px)`,
  top: `min(${y}px, 100dvh - ${buttonSize + margin}px)`,
})

/** Whether the next new note waits with words or files. Observable. */
const hasUnsent = () => newNoteDraft.isBegun() || hasFilesLeft('')

/** Records a voice note, and opens a dialog for the note around it. Next to unsent words, it is a note of its own. */
function recordNote() {
  hapticTap()
  openAudioRecorder((file) => {
    if (hasUnsent()) return sendRecording(file)
    keepForNewNote(file)
    ShowEditQuenzoModel('2xl', 'create')
  })
}

/** Opens a dialog for a new note. Held, it can be dragged on wide screens and records a voice note on phones. */
export const FloatingAddButton = observer(function FloatingAddButton() {
  const { t } = useTranslation()
  const isWide = useMediaQuery(wideScreen)
  const stored = feedConfig()?.floatingAddButtonPosition
  const place = useMemo(() => (isWide ? placeFromStored(stored, windowSize()) : undefined), [isWide, stored])
  const { dragged, isClick, handlers } = useButtonDrag(place, (dropped) => {
    const saving = saveSetting('floatingAddButtonPosition', toStored(dropped, windowSize()))
    saving.catch((error) => console.error('Failed to save add button position', error))
    void runWithToast(saving, { autoAlert: false })
  })
  const recording = useLongPress(recordNote)
  const isFeedReady = useFeedReady()
  useEffect(() => {
    if (!isFeedReady) return
    void QuenzoEditor.whenLoaded().then(loadAudioRecorder)
    takeWaiting('').catch((error) => console.warn('Waiting files were not read from the device:', error))
  }, [isFeedReady])
  const { isNewNoteInDialog } = RootStore.Get(QuenzoStore)
  const isBegun = !isNewNoteInDialog && hasUnsent()
  const button = useRef<HTMLButtonElement>(null)
  useEffect(() => {
    if (!isNewNoteInDialog) return
    return () => {
      if (!overlayBackManager.isKeyPressed) return
      // The dialog gives the focus to something older: what had it last was the field that stands in for the editor.
      void whenOverlaysIdle().then(
        () => overlayBackManager.isIdle && button.current?.focus({ preventScroll: true }),
      )
    }
  }, [isNewNoteInDialog])
  const keyboard = useRef<KeyboardOpener>(null)
  useEffect(() => {
    const open = () => ShowEditQuenzoModel('2xl', 'create')
    event.on('composer:files', open)
    return () => event.off('composer:files', open)
  }, [])

  const write = (event: MouseEvent) => {
    if (!(isWide ? isClick(event) : recording.isClick(event))) return
    ShowEditQuenzoModel('2xl', 'create', undefined, true)
    keyboard.current?.open()
    focusOverlayEditor()
  }
  const shown = dragged ?? place
  return (
    <>
      <button
        ref={button}
        type="button"
        className="add-button"
        style={{ ...springy, ...(shown && insideView(shown)) }}
        data-held={dragged ? true : undefined}
        aria-label={
          isBegun ? t('label-and-value', { label: t('new-note'), value: t('unsent-words') }) : t('new-note')
        }
        title={t(isWide ? 'new-note-or-move' : 'new-note-or-record')}
        onClick={write}
        onContextMenu={(event) => event.preventDefault()}
        {...(isWide ? handlers : recording.handlers)}
      >
        <IconlyFlatIcon name={dragged ? 'move' : 'add'} width={26} />
        {isBegun && <span className="add-button-state">{t('unsent-words')}</span>}
      </button>
      {!isWide && <KeyboardInput ref={keyboard} />}
    </>
  )
})

interface KeyboardOpener {
  /** Only works in the handler of a user event. */
  open: () => void
}

/**
 * A hidden input that opens a phone's keyboard before the editor has mounted, and adds what is typed until then to the
 * draft. It is disabled on blur, as a closing dialog would restore the focus and open the keyboard again.
 */
function KeyboardInput({ ref }: { ref: Ref<KeyboardOpener> }) {
  const field = useRef<HTMLInputElement>(null)
  useImperativeHandle(ref, () => ({
    open() {
      if (!field.current) return
      field.current.disabled = false
      field.current.focus({ preventScroll: true })
    },
  }))
  return (
    <input
      ref={field}
      className="first-letters"
      tabIndex={-1}
      aria-hidden="true"
      onInput={({ currentTarget }) => {
        newNoteDraft.saveTyped(newNoteDraft.read() + currentTarget.value)
        currentTarget.value = ''
      }}
      onBlur={({ currentTarget }) => {
        currentTarget.disabled = true
      }}
    />
  )
}
