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
import { newNoteDraft } from '../../editor/composer/drafts/newNoteDraft.ts'
import { focusOverlayEditor } from '../../editor/focusLastEditor.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { QuenzoEditor } from '../../screens/editorPreload.ts'
import { LegacyApi } from '../../stores/legacyApi/LegacyApi.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { useFeedReady } from '../../stores/notes/useFeedReady.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import { transitionStyle } from '../../ui/overlays/motion/transitionStyle.ts'
import { ShowEditQuenzoModel } from '../dialogs/ShowEditQuenzoModel.tsx'
import { buttonSize, margin, type Place, placeFromStored, toStored } from './buttonPlace.ts'
import { useButtonDrag } from './useButtonDrag.ts'

const springy = transitionStyle({ duration: 0.75, bounce: 0.55, velocity: 0 })

/** Stays where it is when the window grows, and in reach when the window gets smaller. */
const insideView = ({ x, y }: Place): CSSProperties => ({
  left: `min(${x}px, 100vw - ${buttonSize + margin}px)`,
  top: `min(${y}px, 100dvh - ${buttonSize + margin}px)`,
})

const windowSize = () => ({ width: window.innerWidth, height: window.innerHeight })

/** Opens a dialog to write a new note. On wide screens people put the button where they like it. */
export const FloatingAddButton = observer(function FloatingAddButton() {
  const { t } = useTranslation()
  const isWide = useMediaQuery(wideScreen)
  const stored = RootStore.Get(QuenzoStore).config.value?.floatingAddButtonPosition
  const place = useMemo(() => (isWide ? placeFromStored(stored, windowSize()) : undefined), [isWide, stored])
  const { held, isClick, handlers } = useButtonDrag(place, (dropped) => {
    void saveButtonPlace(toStored(dropped, windowSize()))
  })
  const isFeedReady = useFeedReady()
  useEffect(() => {
    // Without connection the editor comes when somebody writes.
    if (isFeedReady) QuenzoEditor.preload().catch(() => {})
  }, [isFeedReady])
  const keyboard = useRef<Keyboard>(null)

  const write = (event: MouseEvent) => {
    if (!isClick(event)) return
    ShowEditQuenzoModel('2xl', 'create', undefined, true)
    keyboard.current?.open()
    focusOverlayEditor()
  }
  const shown = held ?? place
  return (
    <>
      <button
        type="button"
        className="add-button"
        style={{ ...springy, ...(shown && insideView(shown)) }}
        data-held={held ? true : undefined}
        aria-label={t('new-note')}
        title={t(isWide ? 'new-note-or-move' : 'new-note')}
        onClick={write}
        onContextMenu={(event) => event.preventDefault()}
        {...handlers}
      >
        <IconlyFlatIcon name={held ? 'move' : 'add'} width={26} />
      </button>
      {!isWide && <FirstLetters ref={keyboard} />}
    </>
  )
})

const key = 'floatingAddButtonPosition'

/** Keeps the button where it was dropped. If that can't be stored, it goes back. */
async function saveButtonPlace(place: Place) {
  const { config } = RootStore.Get(QuenzoStore)
  const before = config.value?.[key]
  const show = (changes: object) => config.setValue({ ...config.value, ...changes })
  show({ [key]: place })
  try {
    show(await LegacyApi.config.update.mutate({ key, value: place }))
  } catch (error) {
    show({ [key]: before })
    console.error('Failed to save add button position', error)
  }
}

interface Keyboard {
  /** Works in somebody's press alone. */
  open: () => void
}

/**
 * Opens a phone's keyboard before there is an editor, and puts what is typed until then into the draft. It has the focus
 * only once: a dialog that closes would give it back, and the keyboard would rise again.
 */
function FirstLetters({ ref }: { ref: Ref<Keyboard> }) {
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
        newNoteDraft.keep(newNoteDraft.read() + currentTarget.value)
        currentTarget.value = ''
      }}
      onBlur={({ currentTarget }) => {
        currentTarget.disabled = true
      }}
    />
  )
}
