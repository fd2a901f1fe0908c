import './tools.css'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { errorMessage } from '../../stores/state/CallState.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '../../ui/controls/menus/DropdownMenu.tsx'
import { MenuItemLabel } from '../../ui/controls/menus/MenuItemLabel.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import { useComposer } from '../composer/ComposerContext.ts'
import { AppTools } from './AppTools.tsx'
import { CreateAiToolDialog } from './CreateAiToolDialog.tsx'
import { type ToolRow, ToolRows, useToolName } from './ToolRows.tsx'

/** Chooses the tool for the next question, and creates new ones. */
export const AiToolsMenu = observer(function AiToolsMenu({ compact = false }: { compact?: boolean }) {
  const { t } = useTranslation()
  const store = RootStore.Get(AiStore)
  const { text } = useComposer()
  const [isOpen, setOpen] = useState(false)
  const [isCreating, setCreating] = useState(false)
  /** A chosen tool waits for its text. */
  const finalFocus = () => (store.selectedAiTool ? text.current : null)

  return (
    <>
      <DropdownMenu
        open={isOpen}
        onOpenChange={(open) => {
          setOpen(open)
          if (open) void store.loadAiTools()
        }}
      >
        <DropdownMenuTrigger
          render={
            <IconButton
              tooltip="ai-tools"
              icon="tabler:layout-grid"
              size={compact ? 17 : 20}
              containerSize={compact ? 30 : 28}
              classNames={{ base: 'ai-tools-trigger' }}
            />
          }
        />
        <DropdownMenuContent
          side="top"
          align="start"
          sideOffset={8}
          className="ai-tools-menu"
          finalFocus={finalFocus}
        >
          {store.aiToolCatalogError && (
            <DropdownMenuItem closeOnClick={false} onClick={() => void store.loadAiTools()}>
              {t('ai-tools-retry')}
            </DropdownMenuItem>
          )}
          <ToolRows
            withEmptyGroups
            withoutDrawing={!store.canDraw}
            loadingText="ai-tools-loading"
            row={(row) => <AiToolMenuItem {...row} />}
          />
          <AppTools />
          <DropdownMenuSeparator />
          <DropdownMenuItem onClick={() => setCreating(true)}>
            <MenuItemLabel icon={<Icon icon="tabler:plus" width={18} />} label={t('create-tool')} />
          </DropdownMenuItem>
        </DropdownMenuContent>
      </DropdownMenu>
      <CreateAiToolDialog isOpen={isCreating} onOpenChange={setCreating} finalFocus={finalFocus} />
    </>
  )
})

function AiToolMenuItem({ tool, isSelected, children }: ToolRow) {
  const { t } = useTranslation()
  const store = RootStore.Get(AiStore)
  const name = useToolName(tool)
  async function remove() {
    if (tool.source === 'builtin') await store.dismissBuiltinAiTool(tool.id)
    else await store.deleteCustomAiTool(tool.id)
    const toasts = RootStore.Get(ToastPlugin)
    toasts.success(t('label-and-value', { label: t('delete-success'), value: name }), async () => {
      try {
        await store.restoreAiTool(tool)
        if (isSelected && !store.selectedAiTool) store.selectAiTool(tool)
      } catch (error) {
        toasts.error(errorMessage(error))
      }
    })
  }
  return (
    <div className="ai-tool-row">
      <DropdownMenuItem className="flex-1" onClick={() => store.selectAiTool(tool)}>
        {children}
        {isSelected && <span className="ai-dot" />}
      </DropdownMenuItem>
      <button
        type="button"
        className="ai-tool-delete"
        aria-label={t('label-and-value', { label: t('delete'), value: name })}
        // No message on failure: the tool stays visible in the menu.
        onClick={() => void remove().catch(() => {})}
      >
        <IconlyFlatIcon name="trash" width={16} />
      </button>
    </div>
  )
}
