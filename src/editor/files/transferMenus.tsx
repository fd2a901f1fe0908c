import type { ReactNode } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import {
  DropdownMenuItem,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
} from '../../ui/controls/menus/DropdownMenu.tsx'
import { EditorIcon, type EditorIconName } from '../surface/EditorIcon.tsx'
import { useEditorExport } from './export/useEditorExport.ts'
import { useEditorImport } from './import/useEditorImport.ts'

/** Saves the note as a file. */
export function ExportMenu() {
  const { t } = useTranslation()
  const { exportToHtml, exportToPdf, exportToImage, exportToMarkdown, exportToWord } = useEditorExport()
  return (
    <TransferMenu icon="file-upload" label={t('export')}>
      <FormatItem icon="code" label="HTML" onClick={exportToHtml} />
      <FormatItem icon="document" label="PDF" onClick={exportToPdf} />
      <FormatItem icon="image" label={t('picture-file')} onClick={exportToImage} />
      <FormatItem icon="editor-list-bullet" label="Markdown" onClick={exportToMarkdown} />
      <FormatItem icon="file" label="Word" onClick={exportToWord} />
    </TransferMenu>
  )
}

/** Inserts the content of a file at the caret. */
export function ImportMenu() {
  const { t } = useTranslation()
  const { openHtmlFilePicker, openMdFilePicker, openDocxFilePicker } = useEditorImport()
  return (
    <TransferMenu icon="file-download" label={t('import')}>
      <FormatItem icon="code" label="HTML" onClick={openHtmlFilePicker} />
      <FormatItem icon="editor-list-bullet" label="Markdown" onClick={openMdFilePicker} />
      <FormatItem icon="file" label="Word" onClick={openDocxFilePicker} />
    </TransferMenu>
  )
}

interface EntryProps {
  icon: EditorIconName
  label: string
}

const TransferMenu = ({ icon, label, children }: EntryProps & { children: ReactNode }) => (
  <DropdownMenuSub>
    <DropdownMenuSubTrigger>
      <EditorIcon name={icon} width={18} animate trigger="hover" />
      {label}
    </DropdownMenuSubTrigger>
    <DropdownMenuSubContent>{children}</DropdownMenuSubContent>
  </DropdownMenuSub>
)

const FormatItem = ({ icon, label, onClick }: EntryProps & { onClick: () => void }) => (
  <DropdownMenuItem onClick={onClick}>
    <EditorIcon name={icon} width={18} animate trigger="hover" />
    {label}
  </DropdownMenuItem>
)
