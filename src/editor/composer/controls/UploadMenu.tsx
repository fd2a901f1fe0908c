import { useRef } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { DropdownMenuItem } from '../../../ui/controls/DropdownMenu.tsx'
import { IconButton } from '../../../ui/controls/IconButton.tsx'
import { MenuItemLabel } from '../../../ui/controls/MenuItemLabel.tsx'
import { BackAwareDropdown } from '../../../ui/controls/navigation-overlays/BackAwareDropdown.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import type { EditorStore } from '../EditorStore.ts'

/** Adds files to a note: beside its text or in it. */
export function UploadMenu({ store }: { store: EditorStore }) {
  const { t } = useTranslation()
  const picker = useRef<HTMLInputElement>(null)
  const pickFor = (target: EditorStore['uploadTarget']) => () => {
    store.uploadTarget = target
    picker.current?.click()
  }
  return (
    <>
      <BackAwareDropdown
        trigger={<IconButton icon="lucide:paperclip" containerSize={32} tooltip="upload-file" />}
        align="start"
        sideOffset={6}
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
      <input
        ref={picker}
        type="file"
        multiple
        hidden
        aria-label={t('upload-file')}
        onChange={({ target }) => {
          store.addFiles([...(target.files ?? [])])
          // Otherwise the same file could not be picked again.
          target.value = ''
          store.focus()
        }}
      />
    </>
  )
}
