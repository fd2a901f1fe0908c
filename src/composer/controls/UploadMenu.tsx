import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { loadAudioRecorder, openAudioRecorder } from '../../attachments/recorder/openAudioRecorder.tsx'
import { pickFiles } from '../../platform/pickFiles.ts'
import { isAiOn } from '../../stores/user/userSettings.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { BackAwareDropdown, DropdownMenuItem } from '../../ui/controls/menus/DropdownMenu.tsx'
import { MenuItemLabel } from '../../ui/controls/menus/MenuItemLabel.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import type { EditorStore } from '../EditorStore.ts'

/** Attaches files and voice recordings to a note, or embeds files in its text. */
export const UploadMenu = observer(function UploadMenu({ store }: { store: EditorStore }) {
  const { t } = useTranslation()
  useEffect(loadAudioRecorder, [])
  const pickFor = (target: EditorStore['uploadTarget']) => () => {
    store.uploadTarget = target
    pickFiles((files) => {
      store.addFiles(files)
      store.focus()
    })
  }
  return (
    <>
      <BackAwareDropdown
        trigger={<IconButton icon="lucide:paperclip" containerSize={32} tooltip="upload-file" />}
        align="start"
        sideOffset={6}
        // Back to where the focus was: after a click, that is the text.
        finalFocus={() => null}
      >
        <DropdownMenuItem onClick={pickFor('attachment')}>
          <MenuItemLabel
            icon={<Icon icon="lucide:paperclip" width={16} />}
            label={t('upload-as-attachment')}
          />
        </DropdownMenuItem>
        <DropdownMenuItem onClick={pickFor('content')}>
          <MenuItemLabel
            icon={<Icon icon="lucide:file-input" width={16} />}
            label={t('insert-into-content')}
          />
        </DropdownMenuItem>
      </BackAwareDropdown>
      {isAiOn() && (
        <IconButton
          icon={<IconlyFlatIcon name="microphone" width={19} />}
          containerSize={32}
          tooltip="recording"
          onClick={() => recordVoiceNote(store)}
        />
      )}
    </>
  )
})

/** Attaches a new recording to the note. */
export const recordVoiceNote = (store: EditorStore) =>
  openAudioRecorder((file) => store.uploadFiles([file]), store.noteId)
