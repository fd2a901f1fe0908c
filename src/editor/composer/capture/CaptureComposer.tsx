import './capture.css'
import '../composer.css'
import { observer } from 'mobx-react-lite'
import {
  type ComponentProps,
  type RefObject,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { flushSync } from 'react-dom'
import { useMediaQuery, wideScreen } from '../../../platform/useMediaQuery.ts'
import { QuenzoEditor } from '../../../screens/editorPreload.ts'
import { useFeedReady } from '../../../stores/notes/useFeedReady.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { ToastPlugin } from '../../../stores/Toast.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { loadScreenCode } from '../../../ui/controls/loadScreenCode.ts'
import { newNoteDraft } from '../drafts/newNoteDraft.ts'
import type { QuenzoEditorProps } from '../QuenzoEditorProps.ts'

/** Where people write new notes. A plain field takes their words until the editor is there. */
export function CaptureComposer({ autoFocus = false, ...place }: Omit<QuenzoEditorProps, 'mode'>) {
  const isFeedReady = useFeedReady()
  const field = useRef<HTMLTextAreaElement>(null)
  const { isLoaded, loadAgain } = useEditorCode(isFeedReady)
  /** An input method is in the middle of a word, which ends with its field. */
  const [isComposing, setComposing] = useState(false)
  const [handover, setHandover] = useState<{ caret?: number; autoFocus?: boolean } | undefined>(() =>
    QuenzoEditor.isLoaded() ? { autoFocus } : undefined,
  )

  useEffect(() => {
    if (!isLoaded || isComposing) return
    // Between two events: a letter on its way would be lost with the field.
    const timer = setTimeout(() => {
      const { current } = field
      if (!current) return
      newNoteDraft.keep(current.value)
      const caret = document.activeElement === current ? current.selectionStart : undefined
      flushSync(() => setHandover({ caret }))
    })
    return () => clearTimeout(timer)
  }, [isLoaded, isComposing])

  if (handover) return <QuenzoEditor mode="create" {...place} {...handover} />
  return (
    <StandInField
      ref={field}
      isInDialog={place.isInDialog}
      takesFocus={autoFocus}
      onFocus={loadAgain}
      onCompositionStart={() => setComposing(true)}
      onCompositionEnd={() => setComposing(false)}
    />
  )
}

/** Loads the editor as soon as it is wanted. Without it nobody can send, so a failed attempt must not be the last. */
function useEditorCode(isWanted: boolean) {
  const { t } = useTranslation()
  const [isLoaded, setLoaded] = useState(false)
  const failures = useRef(0)

  async function load(attempt: () => Promise<unknown>) {
    try {
      await attempt()
      setLoaded(true)
    } catch (error) {
      console.error('The editor is missing:', error)
      failures.current += 1
      if (failures.current === 2) RootStore.Get(ToastPlugin).error(t('editor-not-loaded'))
    }
  }
  // These never reload the page: somebody may be typing.
  const loadAgain = () => {
    if (failures.current > 0 && !isLoaded) void load(QuenzoEditor.preload)
  }

  const begin = useEffectEvent(() => void load(() => loadScreenCode(QuenzoEditor.preload)))
  useEffect(() => {
    if (isWanted) begin()
  }, [isWanted])

  const connect = useEffectEvent(loadAgain)
  useEffect(() => {
    const listen = () => connect()
    window.addEventListener('online', listen)
    return () => window.removeEventListener('online', listen)
  }, [])
  return { isLoaded, loadAgain }
}

interface StandInFieldProps extends ComponentProps<'textarea'> {
  ref: RefObject<HTMLTextAreaElement | null>
  isInDialog?: boolean
  /** People came to write. */
  takesFocus: boolean
}

/** Shows the draft of the next note, and goes on with it. It looks like the editor that will take its place. */
const StandInField = observer(function StandInField(props: StandInFieldProps) {
  const { isInDialog = false, takesFocus, ref, ...field } = props
  const { t } = useTranslation()
  const isSheet = !useMediaQuery(wideScreen) && isInDialog
  useLayoutEffect(() => {
    const { current } = ref
    if (!takesFocus || !current) return
    current.focus({ preventScroll: true })
    current.setSelectionRange(current.value.length, current.value.length)
  }, [ref, takesFocus])
  return (
    <div className="composer-place" data-mobile-editor-dialog={isInDialog || undefined}>
      <div
        className="composer"
        data-kind={isSheet ? 'sheet' : isInDialog ? 'dialog' : 'card'}
        data-mobile-editor-sheet-surface={isSheet || undefined}
      >
        {isSheet && <div className="stand-in-handle" />}
        <div className="composer-text">
          <textarea
            {...field}
            ref={ref}
            className="stand-in-field"
            aria-label={t('write-your-thoughts')}
            placeholder={t('write-your-thoughts')}
            value={newNoteDraft.read()}
            onChange={({ target }) => newNoteDraft.keep(target.value)}
          />
        </div>
        <div className="composer-bar" />
      </div>
    </div>
  )
})
