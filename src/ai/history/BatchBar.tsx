import type { ConversationGroup } from '../../contracts/ai/conversation.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { BackAwareDropdown, DropdownMenuItem } from '../../ui/controls/menus/DropdownMenu.tsx'

interface BatchBarProps {
  count: number
  groups: readonly ConversationGroup[]
  onMove: (groupId: string | null) => void
  onDelete: () => void
  onEnd: () => void
}

/** The actions for all selected conversations. */
export function BatchBar({ count, groups, onMove, onDelete, onEnd }: BatchBarProps) {
  const { t } = useTranslation()
  return (
    <div className="history-batch">
      <span role="status">{t('selected', { count })}</span>
      <BackAwareDropdown
        trigger={
          <Button size="sm" variant="ghost" disabled={count === 0}>
            {t('move')}
          </Button>
        }
      >
        <DropdownMenuItem onClick={() => onMove(null)}>{t('ungrouped')}</DropdownMenuItem>
        {groups.map(({ id, name }) => (
          <DropdownMenuItem key={id} onClick={() => onMove(id)}>
            <bdi>{name}</bdi>
          </DropdownMenuItem>
        ))}
      </BackAwareDropdown>
      <Button size="sm" variant="danger" disabled={count === 0} onClick={onDelete}>
        {t('delete')}
      </Button>
      <IconButton tooltip="cancel" icon="tabler:x" size={16} onClick={onEnd} />
    </div>
  )
}
