import type { MouseEvent } from 'react'
import { getHarness } from '../../contracts/agents/harnesses.ts'
import { inlineSign } from '../../platform/inlinePosition.ts'
import { isForInputMethod } from '../../platform/inputMethod.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { classes } from '../../ui/controls/classes.ts'
import { ContextMenu, ContextMenuContent, ContextMenuTrigger } from '../../ui/controls/menus/ContextMenu.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import { RowHandle } from '../../ui/sortable/rowParts.tsx'
import { AgentIcon } from '../models/AgentIcon.tsx'
import { ConversationRowMenu } from './ConversationRowMenu.tsx'
import type { ConversationRowProps } from './ConversationRowProps.ts'

export function ConversationRow(props: ConversationRowProps) {
  const { t } = useTranslation()
  const { conversation, isActive, isSelected, isEditing, onOpen, onEdited, onStep } = props
  const isSelecting = isSelected !== undefined
  const runtime = conversation.agentRuntime?.toLowerCase()
  const title = conversation.title || t('no-title')
  return (
    <ContextMenu>
      <ContextMenuTrigger className={classes('history-row', (isActive || isSelected) && 'is-shaded')}>
        {isSelecting && (
          <span className="history-check" data-checked={isSelected || undefined}>
            {isSelected && <IconlyFlatIcon name="check" width={12} />}
          </span>
        )}
        {conversation.isPinned && <Icon icon="tabler:pin" width={14} className="text-(--pin)" />}
        {conversation.isShare && (
          <span role="img" aria-label={t('shared')} title={t('shared')}>
            <Icon icon="tabler:share" width={14} className="text-muted" />
          </span>
        )}
        {runtime && (
          <span title={getHarness(runtime)?.displayName ?? 'Quenzo Agent'}>
            <AgentIcon runtime={runtime} />
          </span>
        )}
        {isEditing ? (
          <TitleField title={conversation.title} onEdited={onEdited} />
        ) : (
          <button
            type="button"
            className="history-open"
            aria-current={isActive || undefined}
            aria-pressed={isSelected}
            onClick={onOpen}
          >
            <bdi className="block truncate">{title}</bdi>
          </button>
        )}
        {!isSelecting && !isEditing && (
          <>
            <button type="button" className="history-more" aria-label={t('more')} onClick={openMenu}>
              <IconlyFlatIcon name="more" width={16} />
            </button>
            {onStep && <RowHandle label={t('reorder-item', { name: title })} onStep={onStep} />}
          </>
        )}
      </ContextMenuTrigger>
      <ContextMenuContent>
        <ConversationRowMenu {...props} />
      </ContextMenuContent>
    </ContextMenu>
  )
}

/** Opens the context menu at the button's lower corner: the right one, or the left one in right-to-left languages. */
function openMenu({ currentTarget }: MouseEvent<HTMLElement>) {
  const { left, right, bottom: clientY } = currentTarget.getBoundingClientRect()
  const clientX = inlineSign() > 0 ? right : left
  currentTarget.dispatchEvent(new window.MouseEvent('contextmenu', { bubbles: true, clientX, clientY }))
}

/** Ends the change of a title, and gives the focus back to the button of the row, which returns with the next render. */
function leave(field: HTMLElement) {
  const row = field.closest('.history-row')
  field.blur()
  requestAnimationFrame(() => row?.querySelector<HTMLElement>('.history-more')?.focus())
}

function TitleField({ title, onEdited }: { title: string; onEdited: ConversationRowProps['onEdited'] }) {
  const { t } = useTranslation()
  return (
    <input
      // biome-ignore lint/a11y/noAutofocus: the menu opened it to type here
      autoFocus
      className="history-title"
      aria-label={t('edit-name')}
      defaultValue={title}
      maxLength={200}
      // If only the window has lost the focus, people come back and type on.
      onBlur={({ target }) => target !== document.activeElement && onEdited(target.value.trim())}
      onKeyDown={(event) => {
        // Enter also confirms the text of an input method.
        if (isForInputMethod(event.nativeEvent)) return
        if (event.key === 'Enter') leave(event.currentTarget)
        if (event.key !== 'Escape') return
        event.stopPropagation()
        event.currentTarget.value = title
        leave(event.currentTarget)
      }}
    />
  )
}
