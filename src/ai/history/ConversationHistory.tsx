import './history.css'
import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import type { Conversation, ConversationGroup } from '../../contracts/ai/conversation.ts'
import { useReloadOnline } from '../../platform/useReloadOnline.ts'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { withoutRepeated } from '../../stores/ai/Question.ts'
import { DialogStore } from '../../stores/DialogStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { errorMessage } from '../../stores/state/CallState.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { LoadFailure } from '../../ui/controls/loading/LoadFailure.tsx'
import { LoadingEmptyState } from '../../ui/controls/loading/LoadingEmptyState.tsx'
import { ScrollArea } from '../../ui/controls/scrollArea/ScrollArea.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { RowAnnouncement, RowCard, RowDrag } from '../../ui/sortable/rowParts.tsx'
import { useRowDrag } from '../../ui/sortable/useRowDrag.ts'
import { writeOn } from '../composer/writeOn.ts'
import { BatchBar } from './BatchBar.tsx'
import { ConversationRow } from './ConversationRow.tsx'
import { GroupTabs } from './GroupTabs.tsx'
import { reorderConversations } from './reorderConversations.ts'

interface ConversationHistoryProps {
  presentation?: 'dialog' | 'panel'
  /** Called after a conversation was opened. */
  onSelect?: () => void
}

/** Each row has a menu and a handle: hundreds at once would block the page, so further ones are rendered on scroll. */
const rowsPerStep = 20

/** Shows the service's message for a failed change. */
const report = (error: unknown) => RootStore.Get(ToastPlugin).error(errorMessage(error))

/** Lists the user's conversations, which can be opened, sorted and grouped. */
export const ConversationHistory = observer(function ConversationHistory({
  presentation = 'dialog',
  onSelect,
}: ConversationHistoryProps) {
  const { t } = useTranslation()
  const store = RootStore.Get(AiStore)
  const { conversactionList: list, currentConversationId } = store
  const [groups, setGroups] = useState<ConversationGroup[]>([])
  const [tab, setTab] = useState<string | null>(null)
  const [editedId, setEditedId] = useState('')
  const [selected, setSelected] = useState<readonly string[]>()
  const [limit, setLimit] = useState(rowsPerStep)
  const [hasFailed, setFailed] = useState(false)
  const reload = async () => setFailed((await list.resetAndCall().catch(report)) === undefined)

  useReloadOnline(hasFailed, reload)

  // biome-ignore lint/correctness/useExhaustiveDependencies: once, when the history opens
  useEffect(() => {
    void reload()
    // If this fails, the conversations are shown without tabs.
    apiClient.conversation.groups.query().then(
      (stored) => setGroups((created) => withoutRepeated([...stored, ...created])),
      () => {},
    )
  }, [])

  const all = list.value ?? []
  const rows = all.filter(({ groupId }) => groupId === tab)
  const isMissing = hasFailed && all.length === 0

  async function change(call: Promise<unknown>, whenChanged = () => {}) {
    try {
      await call
      whenChanged()
      await reload()
    } catch (error) {
      report(error)
    }
  }
  /** What was selected while these were being changed stays selected. */
  const deselect = (ids: readonly string[]) =>
    setSelected((now) => {
      const others = now?.filter((id) => !ids.includes(id))
      return others?.length ? others : undefined
    })
  const remove = (ids: readonly string[], deletion: Promise<unknown>) =>
    change(deletion, () => {
      const putBack = store.forgetConversations(ids)
      deselect(ids)
      const [title, ...others] = all.filter(({ id }) => ids.includes(id)).map((row) => row.title)
      const done = t('delete-success')
      RootStore.Get(ToastPlugin).success(
        title && others.length === 0 ? t('label-and-value', { label: done, value: title }) : done,
        () => change(apiClient.conversation.restore.mutate({ ids: [...ids] }), putBack),
      )
    })
  async function reorder(order: Conversation[]) {
    list.setValue(order)
    try {
      await apiClient.conversation.reorder.mutate({ ids: order.map(({ id }) => id) })
    } catch (error) {
      report(error)
      void reload()
    }
  }
  const moveToGroup = (ids: readonly string[], groupId: string | null, whenMoved?: () => void) =>
    change(apiClient.conversation.moveToGroup.mutate({ ids: [...ids], groupId }), whenMoved)

  function open(id: string) {
    if (selected) {
      setSelected(selected.includes(id) ? selected.filter((other) => other !== id) : [...selected, id])
      return
    }
    if (editedId) return
    void store.openConversation(id)
    if (presentation === 'dialog') DialogStore.close()
    onSelect?.()
    writeOn()
  }

  return (
    <div className="conversation-history" data-presentation={presentation}>
      <GroupTabs
        groups={groups}
        active={tab}
        onChange={setTab}
        onCreated={(group) => {
          setGroups((known) => [...known, group])
          // Not for those who have opened another one meanwhile.
          setTab((now) => (now === tab ? group.id : now))
        }}
      />
      {selected && (
        <BatchBar
          count={selected.length}
          groups={groups}
          onMove={(groupId) => void moveToGroup(selected, groupId, () => deselect(selected))}
          onDelete={() =>
            void remove(selected, apiClient.conversation.deleteMany.mutate({ ids: [...selected] }))
          }
          onEnd={() => setSelected(undefined)}
        />
      )}
      <ScrollArea
        className="history-list"
        onBottom={limit < rows.length ? () => setLimit(limit + rowsPerStep) : undefined}
      >
        <SortableConversations
          rows={rows}
          limit={limit}
          canMove={!selected}
          onReorder={(id, target) => {
            const order = reorderConversations(all, rows, id, target)
            if (order) void reorder(order)
          }}
        >
          {(conversation, drag) => (
            <ConversationRow
              conversation={conversation}
              groups={groups}
              isActive={conversation.id === currentConversationId}
              isSelected={selected?.includes(conversation.id)}
              isEditing={conversation.id === editedId}
              onOpen={() => open(conversation.id)}
              onSelectMany={() => setSelected([conversation.id])}
              onMove={(groupId) => void moveToGroup([conversation.id], groupId)}
              onEdit={() => setEditedId(conversation.id)}
              onEdited={(title) => {
                setEditedId('')
                if (title && title !== conversation.title) {
                  void change(apiClient.conversation.rename.mutate({ id: conversation.id, title }))
                }
              }}
              onPin={() =>
                void change(
                  apiClient.conversation.setPinned.mutate({
                    id: conversation.id,
                    pinned: !conversation.isPinned,
                  }),
                )
              }
              onShared={() => void reload()}
              onDelete={() =>
                void remove([conversation.id], apiClient.conversation.delete.mutate({ id: conversation.id }))
              }
              {...drag}
            />
          )}
        </SortableConversations>
        <LoadingEmptyState
          isLoading={list.isLoading && all.length === 0}
          isEmpty={!list.isLoading && !isMissing && rows.length === 0}
          emptyMessage={t('no-conversations')}
          isAbsolute={false}
          className="py-6"
        />
        {isMissing && !list.isLoading && <LoadFailure onRetry={reload} />}
      </ScrollArea>
    </div>
  )
})

interface SortableConversationsProps {
  rows: readonly Conversation[]
  /** The number of rendered rows. */
  limit: number
  canMove: boolean
  onReorder: (id: string, target: string) => void
  children: (row: Conversation, drag: { onStep?: (by: -1 | 1) => void }) => ReactNode
}

function SortableConversations({ rows, limit, canMove, onReorder, children }: SortableConversationsProps) {
  const { t } = useTranslation()
  const element = useRef<HTMLUListElement>(null)
  const shown = rows.slice(0, limit)
  const titleOf = (id: string) => rows.find((row) => row.id === id)?.title || t('no-title')
  const { rowProps, step, moved, ...drag } = useRowDrag({
    // Pinned and unpinned rows are sorted separately.
    siblingsOf: (id) => {
      const isPinned = rows.find((row) => row.id === id)?.isPinned
      return rows.filter((row) => row.isPinned === isPinned).map((row) => row.id)
    },
    onMove: ({ key, beside }) => onReorder(key, beside),
  })
  return (
    <>
      <ul ref={element}>
        {shown.map((row) => (
          <li key={row.id} {...rowProps(row.id)}>
            {children(row, canMove ? { onStep: (by) => step(row.id, by) } : {})}
          </li>
        ))}
      </ul>
      {canMove && (
        <RowDrag
          {...drag}
          list={element}
          keys={shown.map(({ id }) => id)}
          activation="handle"
          card={(id) => <RowCard icon={<Icon icon="tabler:message" width={16} />} title={titleOf(id)} />}
        />
      )}
      <RowAnnouncement moved={moved} name={moved && titleOf(moved.key)} />
    </>
  )
}
