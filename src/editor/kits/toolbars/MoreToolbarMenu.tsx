import { type ReactNode, use, useRef } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { DropdownMenuItem, DropdownMenuSeparator } from '../../../ui/controls/menus/DropdownMenu.tsx'
import { ExportMenu, ImportMenu } from '../../files/transferMenus.tsx'
import { EditorIcon } from '../../surface/EditorIcon.tsx'
import { EditorHostContext } from '../../tools/toolbar/EditorHostContext.ts'
import { ToolbarButton } from '../../tools/toolbar/ToolbarButton.tsx'
import { ToolbarMenu } from '../../tools/toolbar/ToolbarMenu.tsx'
import { aboveWrittenLine } from './aboveWrittenLine.ts'

interface MoreToolbarMenuProps {
  /** The buttons that have no room in the toolbar. */
  formatting?: ReactNode
}

/** What can be done with the whole note. */
export function MoreToolbarMenu({ formatting }: MoreToolbarMenuProps) {
  const { t } = useTranslation()
  const { documentMenuActions: note, contained } = use(EditorHostContext) ?? {}
  const button = useRef<HTMLButtonElement>(null)
  return (
    <ToolbarMenu
      trigger={
        <ToolbarButton ref={button} aria-label={t('more')}>
          <EditorIcon name="more" />
        </ToolbarButton>
      }
      align="end"
      {...(contained && {
        side: 'top' as const,
        sideOffset: 8,
        anchor: aboveWrittenLine(() => button.current),
      })}
      closesOnChange
      className="more-menu"
    >
      {formatting && (
        // biome-ignore lint/a11y/useSemanticElements: a fieldset is for form fields
        <div role="group" aria-label={t('toolbar')} className="more-menu-formatting">
          {formatting}
        </div>
      )}
      {formatting && <DropdownMenuSeparator />}
      <ExportMenu />
      <ImportMenu />
      {note && (
        <>
          <DropdownMenuSeparator />
          <DropdownMenuItem onClick={note.toggleTop}>
            <EditorIcon name={note.isTop ? 'unpin' : 'pin'} width={18} />
            {t(note.isTop ? 'cancel-top' : 'top')}
          </DropdownMenuItem>
          <DropdownMenuItem onClick={note.toggleArchive}>
            <EditorIcon name={note.isArchived ? 'restore' : 'archive'} width={18} />
            {t(note.isArchived ? 'recovery' : 'archive')}
          </DropdownMenuItem>
          {note.openShare && (
            <DropdownMenuItem onClick={note.openShare}>
              <EditorIcon name="share" width={18} />
              {t('share')}
            </DropdownMenuItem>
          )}
          {note.openHistory && (
            <DropdownMenuItem onClick={note.openHistory}>
              <EditorIcon name="history" width={18} />
              {t('Note History')}
            </DropdownMenuItem>
          )}
          <DropdownMenuItem variant="destructive" onClick={note.moveToTrash}>
            <EditorIcon name="trash" width={18} />
            {t('trash-note')}
          </DropdownMenuItem>
        </>
      )}
    </ToolbarMenu>
  )
}
