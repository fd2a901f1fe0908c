import type { PlateEditor } from 'platejs/react'
import { randomUuid } from '../../../platform/randomUuid.ts'
import { translations } from '../../../texts/translations.ts'
import { onDemand } from '../../../ui/onDemand.tsx'
import { DialogStandaloneStore } from '../../../ui/overlays/dialogs/DialogStandaloneStore.tsx'
import type { Drawing } from '../../document/document.ts'
import { leaveField } from '../../surface/caret/leaveField.ts'
import { keepUnfinished, uploadIntoText } from '../../writing/media/mediaUploads.ts'

const DrawingDialog = onDemand(async () => (await import('./DrawingDialog.tsx')).DrawingDialog)

/**
 * Opens a drawing for changes. The dialog is not rendered inside the editor, which would take the keys and what is pasted
 * for its own.
 */
export function openDrawing(editor: PlateEditor, element: Drawing) {
  const path = editor.api.findPath(element)
  const place = path && editor.api.pathRef(path)
  const events = { place: element.id ?? randomUuid(), replaces: element.src ?? '' }
  const close = () => {
    closeDialog()
    // After the dialog, which would take the focus back.
    setTimeout(() => leaveField(editor, place?.unref(), 'block'))
  }
  /** One file is both the picture and what can be changed of it. */
  const save = async (file: File, hasPhotos: boolean) => {
    await uploadIntoText(editor, file, {
      ...events,
      onStored: ({ uploadPromise }) => {
        const at = place?.current
        const photos = hasPhotos ? 'true' : undefined
        if (at) editor.tf.setNodes<Drawing>({ src: uploadPromise.value ?? '', photos }, { at })
      },
    })
    close()
  }
  const closeDialog = DialogStandaloneStore.show({
    size: 'full',
    onlyContent: true,
    // Only its buttons close it: Escape belongs to the drawing tools.
    preventClose: true,
    title: translations.t('drawing'),
    content: (
      <DrawingDialog
        drawing={element}
        onSave={save}
        onKeep={(file) => keepUnfinished(editor, events, file)}
        onCancel={close}
      />
    ),
  })
}
