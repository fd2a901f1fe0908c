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
import { UploadRefused, uploadErrorMessage } from '../../../attachments/uploads/uploadErrorMessage.ts'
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
import type { Drawing } from '../../document/document.ts'

interface DrawingDialogProps {
  drawing: Drawing
  /** Rejects if the drawing can't be stored. */
  onSave: (file: File) => Promise<void>
  onCancel: () => void
}

/** A canvas to draw on. */
export function DrawingDialog({ drawing, onSave, onCancel }: DrawingDialogProps) {
  const { t, i18n } = useTranslation()
  const { resolvedTheme } = useTheme()
  const [canvas, setCanvas] = useState<ExcalidrawImperativeAPI>()
  const [isSaving, setSaving] = useState(false)
  const [scene] = useState(() => loadScene(drawing))
  useAskBeforeUnload(true)

  /** The version that the service has, or the device if its upload failed. Undefined until the stored scene is on the canvas. */
  const stored = useRef<string>(undefined)
  const upload = async (canvas: ExcalidrawImperativeAPI) => {
    const before = stored.current
    const version = versionOn(canvas)
    const file = await toFile(canvas)
    stored.current = version
    try {
      await onSave(file)
    } catch (error) {
      if (error instanceof UploadRefused) stored.current = before
      throw error
    }
  }

  // The canvas is read at once: it is gone when the sign-in screen shows. The upload is refused, but the device keeps its file.
  const keepDrawing = useEffectEvent(async () => {
    const isChanged = canvas && stored.current !== undefined && stored.current !== versionOn(canvas)
    if (isChanged) await upload(canvas)
  })
  useEffect(() => onceSignedOut(() => finishBeforeReload(keepDrawing())), [])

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
  return (
    <div className="drawing-dialog">
      <div className="drawing-actions">
        <Button variant="ghost" disabled={isSaving} onClick={onCancel}>
          {t('cancel')}
        </Button>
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
            stored.current ??= versionOf(elements, viewBackgroundColor)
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

const versionOf = (elements: Parameters<typeof getNonDeletedElements>[0], background: string) =>
  `${hashElementsVersion(getNonDeletedElements(elements))} ${background}`

const versionOn = (canvas: ExcalidrawImperativeAPI) =>
  versionOf(canvas.getSceneElements(), canvas.getAppState().viewBackgroundColor)

const languageCode = (language: string) =>
  languages.find(({ code }) => code === language)?.code ??
  languages.find(({ code }) => code.split('-')[0] === language.split('-')[0])?.code ??
  'en'

/** The scene is inside the stored picture. */
async function loadScene({ src }: Drawing): Promise<ExcalidrawInitialDataState | null> {
  const address = safeMediaUrl(src ?? null)
  if (!address) return null
  const response = await fetch(address, { credentials: 'include' })
  if (!response.ok) throw new Error(`The drawing was not found (${response.status})`)
  const { elements, appState, files } = await loadFromBlob(await response.blob(), null, null)
  return {
    elements,
    appState: { viewBackgroundColor: appState.viewBackgroundColor },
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
    },
    files: canvas.getFiles(),
  })
  return new File([svg.outerHTML], 'drawing.svg', { type: 'image/svg+xml' })
}
