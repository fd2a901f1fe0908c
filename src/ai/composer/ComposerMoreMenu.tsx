import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
  DropdownMenuTrigger,
} from '../../ui/controls/menus/DropdownMenu.tsx'
import { MenuItemLabel } from '../../ui/controls/menus/MenuItemLabel.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { NoteReferencePicker } from '../references/NoteReferencePicker.tsx'
import { ToolRows } from '../tools/ToolRows.tsx'
import { useComposer } from './ComposerContext.ts'
import { addReference, referencedIds, toggleThinking, toggleWebSearch } from './composerActions.tsx'

/** The composer's further actions on wide screens. */
export const ComposerMoreMenu = observer(function ComposerMoreMenu() {
  const { t } = useTranslation()
  const store = RootStore.Get(AiStore)
  const { attachable, hasThinking, canSearchWeb, pickFiles, openHistory, openSettings } = useComposer()
  const [isOpen, setOpen] = useState(false)
  const label = (icon: string, text: string) => (
    <MenuItemLabel icon={<Icon icon={icon} width={18} />} label={t(text)} />
  )
  return (
    <DropdownMenu
      open={isOpen}
      onOpenChange={(open) => {
        setOpen(open)
        if (open) void store.loadAiTools()
      }}
    >
      <DropdownMenuTrigger className="ai-composer-more" aria-label={t('more')}>
        <Icon icon="tabler:plus" width={18} />
      </DropdownMenuTrigger>
      <DropdownMenuContent
        side="top"
        align="start"
        sideOffset={8}
        portalContainer={document.body}
        className="ai-composer-menu"
      >
        <DropdownMenuItem onClick={() => store.newChat()}>
          {label('hugeicons:bubble-chat-add', 'new-conversation')}
        </DropdownMenuItem>
        {hasThinking && (
          <DropdownMenuItem closeOnClick={false} onClick={toggleThinking}>
            {label('tabler:brain', 'deep-thinking')}
            {store.enableThinking.value && <span className="ai-dot" />}
          </DropdownMenuItem>
        )}
        <DropdownMenuSub>
          <DropdownMenuSubTrigger>{label('tabler:layout-grid', 'ai-tools')}</DropdownMenuSubTrigger>
          <DropdownMenuSubContent className="ai-composer-tools">
            <ToolRows
              row={({ tool, isSelected, children }) => (
                <DropdownMenuItem onClick={() => store.selectAiTool(tool)}>
                  {children}
                  {isSelected && <span className="ai-dot" />}
                </DropdownMenuItem>
              )}
            />
          </DropdownMenuSubContent>
        </DropdownMenuSub>
        <NoteReferencePicker
          placement="top-start"
          blackList={referencedIds()}
          onSelect={(note) => {
            addReference(note)
            setOpen(false)
          }}
          iconButton={
            <button type="button" className="menu-item w-full">
              {label('tabler:at', 'reference-note')}
            </button>
          }
        />
        {attachable && (
          <DropdownMenuItem onClick={pickFiles}>{label(attachable.icon, attachable.text)}</DropdownMenuItem>
        )}
        {canSearchWeb && (
          <DropdownMenuItem closeOnClick={false} onClick={toggleWebSearch}>
            {label('tabler:world', 'web-search')}
            {store.enableWebSearch && <span className="ai-dot" />}
          </DropdownMenuItem>
        )}
        <DropdownMenuSeparator />
        <DropdownMenuItem onClick={openSettings}>{label('tabler:settings', 'settings')}</DropdownMenuItem>
        <DropdownMenuItem onClick={openHistory}>
          {label('tabler:history', 'conversation-history')}
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
})
