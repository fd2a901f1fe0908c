import './assetPath.ts'
import '@excalidraw/excalidraw/index.css'
import './drawing.css'
import {
  Excalidraw,
  exportToSvg,
  getNonDeletedElements,
  hashElementsVersion,
  languages,
  loadFromBlob,
  MainMenu,
} from '@excalidraw/excalidraw'
import type { ExcalidrawImperativeAPI, ExcalidrawInitialDataState } from '@excalidraw/excalidraw/types'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { uploadErrorMessage } from '../../../attachments/uploads/uploadErrorMessage.ts'
import { safeMediaUrl } from '../../../markdown/render/safeUrl.ts'
import { finishBeforeReload } from '../../../platform/beforeReload.ts'
import { useAskBeforeUnload } from '../../../platform/useAskBeforeUnload.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { ToastPlugin } from '../../../stores/toasts/Toast.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { onceSignedOut } from '../../../transport/event.ts'
import { isUnauthorized } from '../../../transport/queryClient.ts'
import { Button } from '../../../ui/controls/buttons/Button.tsx'
import { useTheme } from '../../../ui/controls/theme/ThemeProvider.tsx'
import { TipsPopover } from '../../../ui/overlays/dialogs/TipsPopover.tsx'
import type { Drawing } from '../../document/document.ts'

interface DrawingDialogProps {
  drawing: Drawing
  /** Rejects if the drawing can't be stored. */
  onSave: (file: File, hasPhotos: boolean) => Promise<void>
  /** Stores an unfinished drawing on the device. Without one, forgets the last. */
  onKeep: (file?: File) => void
  onCancel: () => void
}

/** Milliseconds without a stroke after which the device stores the drawing. That takes time, and would delay the next stroke. */
const pause = 2000

/** A canvas to draw on. */
export function DrawingDialog({ drawing, onSave, onKeep, onCancel }: DrawingDialogProps) {
  const { t, i18n } = useTranslation()
  const { resolvedTheme } = useTheme()
  const [canvas, setCanvas] = useState<ExcalidrawImperativeAPI>()
  const [isSaving, setSaving] = useState(false)
  const [scene] = useState(() => loadScene(drawing))
  useAskBeforeUnload(true)

  /** The version that the service has. Undefined until the stored scene is on the canvas. */
  const stored = useRef<string>(undefined)
  /** Whether there is something that "Cancel" would lose. */
  const [isChanged, setChanged] = useState(false)
  /** While the dialog closes, the drawing would otherwise be kept once more, and come back with the note. */
  const [isCancelled, setCancelled] = useState(false)
  const kept = useKeepUnfinished(isChanged && !isSaving && !isCancelled ? canvas : undefined, onKeep)
  const upload = async (canvas: ExcalidrawImperativeAPI) => {
    kept.current = undefined
    const before = stored.current
    const version = versionOn(canvas)
    const hasPhotos = canvas.getSceneElements().some(({ type }) => type === 'image')
    const file = await toFile(canvas)
    stored.current = version
    setChanged(false)
    try {
      await onSave(file, hasPhotos)
    } catch (error) {
      stored.current = before
      setChanged(true)
      throw error
    }
  }

  // The canvas is read at once: it is gone when the sign-in screen shows. The upload is refused, but the device keeps its file.
  const keepDrawing = useEffectEvent(async () => {
    const isChanged = canvas && stored.current !== undefined && stored.current !== versionOn(canvas)
    if (isChanged) await upload(canvas)
  })
  useEffect(() => onceSignedOut(() => finishBeforeReload(keepDrawing())), [])

  const cancel = () => {
    setCancelled(true)
    onKeep()
    kept.current = undefined
    onCancel()
  }

  const save = async () => {
    if (!canvas) return
    setSaving(true)
    try {
      // Before the stored scene is there, an empty one would replace it.
      await scene
      await upload(canvas)
    } catch (error) {
      console.error('Failed to save the drawing:', error)
      RootStore.Get(ToastPlugin).error(
        isUnauthorized(error) ? uploadErrorMessage(error) : t('drawing-not-saved'),
      )
      setSaving(false)
    }
  }
  const cancelButton = (
    <Button variant="ghost" disabled={isSaving} onClick={isChanged ? undefined : cancel}>
      {t('cancel')}
    </Button>
  )
  return (
    <div className="drawing-dialog">
      <div className="drawing-actions">
        {isChanged ? (
          <TipsPopover content={t('delete-unsaved-drawing')} onConfirm={cancel}>
            {cancelButton}
          </TipsPopover>
        ) : (
          cancelButton
        )}
        <Button variant="primary" isLoading={isSaving} disabled={!canvas} onClick={save}>
          {t('done')}
        </Button>
      </div>
      <div className="drawing-canvas">
        <Excalidraw
          excalidrawAPI={setCanvas}
          initialData={scene}
          theme={resolvedTheme}
          langCode={languageCode(i18n.language)}
          onChange={(elements, { viewBackgroundColor }) => {
            const version = versionOf(elements, viewBackgroundColor)
            stored.current ??= version
            setChanged(version !== stored.current)
            // The canvas gives its button no name, and has no setting for one.
            document.querySelector('.main-menu-trigger')?.setAttribute('aria-label', t('menu'))
          }}
          autoFocus
          // Nothing of other sites: neither their pages in a drawing, nor their services.
          aiEnabled={false}
          validateEmbeddable={false}
          UIOptions={{
            canvasActions: { export: false, loadScene: false, saveToActiveFile: false, toggleTheme: false },
          }}
        >
          <MainMenu>
            <MainMenu.DefaultItems.ClearCanvas />
            <MainMenu.DefaultItems.ChangeCanvasBackground />
          </MainMenu>
        </Excalidraw>
      </div>
    </div>
  )
}

/**
 * Stores a drawing on the device whenever nobody has drawn for a moment. Returns the version that is stored: reset it when the
 * drawing is saved or discarded.
 */
function useKeepUnfinished(canvas: ExcalidrawImperativeAPI | undefined, onKeep: (file: File) => void) {
  const seen = useRef<string>(undefined)
  const kept = useRef<string>(undefined)
  const keep = useEffectEvent(async () => {
    if (!canvas) return
    const version = versionOn(canvas)
    const isDrawing = version !== seen.current && document.visibilityState === 'visible'
    seen.current = version
    if (isDrawing || version === kept.current) return
    kept.current = version
    const file = await toFile(canvas)
    if (kept.current === version) onKeep(file)
  })
  useEffect(() => {
    const listener = () => void keep()
    const timer = setInterval(listener, pause)
    // Tablets close pages that nobody looks at.
    document.addEventListener('visibilitychange', listener)
    return () => {
      clearInterval(timer)
      document.removeEventListener('visibilitychange', listener)
    }
  }, [])
  return kept
}

const versionOf = (elements: Parameters<typeof getNonDeletedElements>[0], background: string) =>
  `${hashElementsVersion(getNonDeletedElements(elements))} ${background}`

const versionOn = (canvas: ExcalidrawImperativeAPI) =>
  versionOf(canvas.getSceneElements(), canvas.getAppState().viewBackgroundColor)

const languageCode = (language: string) =>
  languages.find(({ code }) => code === language)?.code ??
  languages.find(({ code }) => code.split('-')[0] === language.split('-')[0])?.code ??
  'en'

/** Otherwise the first stroke of a finger would select nothing, and the usual pen is too thick for letters. */
const withPen: ExcalidrawInitialDataState = {
  appState: {
    currentItemStrokeWidth: 1,
    activeTool: {
      type: 'freedraw',
      customType: null,
      lastActiveTool: null,
      locked: false,
    },
  },
}

/** The scene is inside the stored picture. */
async function loadScene({ src }: Drawing): Promise<ExcalidrawInitialDataState> {
  const address = safeMediaUrl(src ?? null)
  if (!address) return withPen
  const response = await fetch(address, { credentials: 'include' })
  if (!response.ok) throw new Error(`The drawing was not found (${response.status})`)
  const { elements, appState, files } = await loadFromBlob(await response.blob(), null, null)
  const isByHand = elements.some(({ type }) => type === 'freedraw')
  return {
    elements,
    appState: { ...(isByHand && withPen.appState), viewBackgroundColor: appState.viewBackgroundColor },
    files,
    scrollToContent: true,
  }
}

/** An SVG image with the scene inside. */
async function toFile(canvas: ExcalidrawImperativeAPI): Promise<File> {
  const { viewBackgroundColor } = canvas.getAppState()
  const svg = await exportToSvg({
    elements: canvas.getSceneElements(),
    appState: {
      viewBackgroundColor,
      exportEmbedScene: true,
      exportBackground: true,
      exportWithDarkMode: false,
      // Otherwise twice as large on phones, with lines as thick as those of a felt pen.
      exportScale: 1,
    },
    files: canvas.getFiles(),
  })
  return new File([svg.outerHTML], 'drawing.svg', { type: 'image/svg+xml' })
}
