import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import type { ConversationGroup } from '../../contracts/ai/conversation.ts'
import { isForInputMethod } from '../../platform/inputMethod.ts'
import { randomUuid } from '../../platform/randomUuid.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'

interface GroupTabsProps {
  groups: readonly ConversationGroup[]
  /** Null for conversations without a group. */
  active: string | null
  onChange: (groupId: string | null) => void
  onCreated: (group: ConversationGroup) => void
}

export function GroupTabs({ groups, active, onChange, onCreated }: GroupTabsProps) {
  const { t } = useTranslation()
  const [draft, setDraft] = useState<ConversationGroup>()
  const tabs = [{ id: null, name: t('all') }, ...groups]
  const { mutate, isPending } = useMutation(useApi().conversation.createGroup.mutationOptions())

  function create() {
    if (!draft?.name.trim() || isPending) return
    const onSuccess = (group: ConversationGroup) => {
      onCreated(group)
      setDraft(undefined)
    }
    mutate({ ...draft, name: draft.name.trim() }, { onSuccess })
  }
  return (
    <div className="history-tabs">
      {tabs.map((tab) => (
        <button
          key={tab.id}
          type="button"
          aria-pressed={tab.id === active}
          title={tab.name}
          onClick={() => onChange(tab.id)}
        >
          <bdi className="block truncate">{tab.name}</bdi>
        </button>
      ))}
      {draft === undefined ? (
        <IconButton
          tooltip="create-group"
          icon="tabler:plus"
          size={16}
          loading={isPending}
          onClick={() => setDraft({ id: randomUuid(), name: '' })}
        />
      ) : (
        <input
          // biome-ignore lint/a11y/noAutofocus: the button opened it to type here
          autoFocus
          aria-label={t('group-name')}
          placeholder={t('group-name')}
          maxLength={80}
          readOnly={isPending}
          value={draft.name}
          onChange={({ target }) => setDraft({ ...draft, name: target.value })}
          onBlur={({ target }) =>
            target !== document.activeElement && !draft.name.trim() && setDraft(undefined)
          }
          onKeyDown={(event) => {
            if (isForInputMethod(event.nativeEvent)) return
            if (event.key === 'Enter') create()
            if (event.key !== 'Escape') return
            event.stopPropagation()
            setDraft(undefined)
          }}
        />
      )}
    </div>
  )
}
