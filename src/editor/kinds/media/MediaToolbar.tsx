import type { TElement } from 'platejs'
import { type PlateEditor, useEditorRef } from 'platejs/react'
import { type KeyboardEvent, useEffect, useState, useSyncExternalStore } from 'react'
import { isForInputMethod } from '../../../platform/inputMethod.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useOverlayBack } from '../../../ui/controls/back/useOverlayBack.tsx'
import { Button } from '../../../ui/controls/buttons/Button.tsx'
import type { Media } from '../../document/document.ts'
import { CaretPanel } from '../../surface/CaretPanel.tsx'
import { EditorIcon } from '../../surface/EditorIcon.tsx'
import { focusNow } from '../../surface/renderNow.tsx'
import { watchEditor } from '../../surface/selectionState.ts'
import { elementOf } from '../../tools/toolbar/roomBelow.ts'
import { Toolbar, ToolbarGroup, ToolbarSeparator } from '../../tools/toolbar/Toolbar.tsx'
import { ToolbarButton } from '../../tools/toolbar/ToolbarButton.tsx'
import { parseEmbed, typeAt } from './embedAddress.ts'
import { isMedia } from './isMedia.ts'
import { useMediaPreview } from './mediaPreview.ts'
import { openCaption } from './openCaption.ts'

/** The medium with the caret. */
export function useSelectedMedia(editor: PlateEditor): Media | undefined {
  return useSyncExternalStore(
    (listener) => watchEditor(editor, listener),
    () => {
      const [element] = (editor.api.isCollapsed() && editor.api.void<TElement>()) || []
      return element && isMedia(element) ? element : undefined
    },
  )
}

/** Changes the selected medium. One serves all media of the editor. */
export function MediaToolbar() {
  const editor = useEditorRef()
  const media = useSelectedMedia(editor)
  const isActive = useIsActive(editor)
  const isCovered = useMediaPreview(editor) !== undefined
  const [isEditing, setEditing] = useState(false)
  if (!media || isCovered || !isActive) return null
  return <OpenToolbar key={media.id} {...{ editor, media, isEditing, setEditing }} />
}

/** Whether the last press or focus was in the editor or in its toolbar, which has to stay when it takes the focus. */
function useIsActive(editor: PlateEditor): boolean {
  const [isActive, setActive] = useState(true)
  useEffect(() => {
    const update = ({ target }: Event) => {
      if (target instanceof Element && target.closest('[data-media-preview]')) return
      const isInside =
        target instanceof Element &&
        (editor.api.toDOMNode(editor)?.contains(target) || target.closest('.media-toolbar') !== null)
      setActive(isInside)
    }
    document.addEventListener('focusin', update)
    document.addEventListener('pointerdown', update)
    return () => {
      document.removeEventListener('focusin', update)
      document.removeEventListener('pointerdown', update)
    }
  }, [editor])
  return isActive
}

interface OpenToolbarProps {
  editor: PlateEditor
  media: Media
  isEditing: boolean
  setEditing: (isEditing: boolean) => void
}

function OpenToolbar({ editor, media, isEditing, setEditing }: OpenToolbarProps) {
  const { t } = useTranslation()
  useEffect(() => () => setEditing(false), [setEditing])
  const hasAddress = media.type !== 'file' && media.type !== 'audio'
  const remove = () => {
    editor.tf.removeNodes({ at: media })
    focusNow(editor)
  }
  const stopEditing = () => {
    setEditing(false)
    focusNow(editor)
  }
  return (
    <CaretPanel
      // Looked up each time: another address can turn the picture into a player, with elements of its own.
      anchor={{
        getBoundingClientRect: () => frameOf(editor, media)?.getBoundingClientRect() ?? new DOMRect(),
        // Without it the toolbar stays when people scroll, and a press on the text below deletes the picture.
        get contextElement() {
          return frameOf(editor, media) ?? undefined
        },
      }}
      side="top"
      align="center"
      className="media-toolbar"
    >
      {isEditing ? (
        <AddressField {...{ editor, media }} onClose={stopEditing} />
      ) : (
        <Toolbar aria-label={t('media')}>
          <ToolbarGroup>
            {hasAddress && <ToolbarButton onClick={() => setEditing(true)}>{t('edit-link')}</ToolbarButton>}
            <ToolbarButton onClick={() => openCaption(editor, media.id)}>{t('caption')}</ToolbarButton>
          </ToolbarGroup>
          <ToolbarSeparator />
          <ToolbarGroup>
            <ToolbarButton aria-label={t('delete')} tooltip={t('delete')} onClick={remove}>
              <EditorIcon name="trash" />
            </ToolbarButton>
          </ToolbarGroup>
        </Toolbar>
      )}
    </CaretPanel>
  )
}

const frameOf = (editor: PlateEditor, { id }: Media) =>
  elementOf(editor, String(id))?.querySelector('.media-frame')

interface AddressFieldProps extends Pick<OpenToolbarProps, 'editor' | 'media'> {
  onClose: () => void
}

function AddressField({ editor, media, onClose }: AddressFieldProps) {
  const { t } = useTranslation()
  const current = media.sourceUrl || media.url
  const [address, setAddress] = useState(current)
  useOverlayBack(true, onClose)
  const save = () => {
    if (address === current) return onClose()
    const embed = parseEmbed(address)
    if (!embed) return
    const type = typeAt(embed, media.type)
    // An earlier player's page must not stay as that of a plain address.
    editor.tf.setNodes({ provider: undefined, sourceUrl: undefined, ...embed, type }, { at: media })
    onClose()
  }
  const handleKeyDown = (event: KeyboardEvent) => {
    if (isForInputMethod(event.nativeEvent)) return
    if (event.key !== 'Enter' && event.key !== 'Escape') return
    event.preventDefault()
    event.stopPropagation()
    if (event.key === 'Enter') save()
    else onClose()
  }
  return (
    <label className="media-address">
      <EditorIcon name="link" />
      <input
        // biome-ignore lint/a11y/noAutofocus: it replaces the button that the user has clicked
        autoFocus
        type="url"
        value={address}
        placeholder={t('paste-the-embed-link')}
        aria-label={t('edit-link')}
        onChange={({ target }) => setAddress(target.value)}
        onKeyDown={handleKeyDown}
      />
      <Button size="sm" variant="ghost" onClick={save}>
        {t('done')}
      </Button>
    </label>
  )
}
