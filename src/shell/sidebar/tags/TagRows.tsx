import { type KeyboardEvent, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { useLocation } from 'react-router'
import { inlineKey } from '../../../platform/inlinePosition.ts'
import { BaseStore } from '../../../stores/frame/BaseStore.ts'
import { QuenzoStore } from '../../../stores/notes/QuenzoStore.ts'
import { useFeedReady } from '../../../stores/notes/useFeedReady.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { listedTag } from '../../../stores/tags/listedTag.ts'
import type { TagTreeNode } from '../../../stores/tags/tagTree.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { usePageNavigate } from '../../../ui/controls/back/usePageNavigate.ts'
import { onDemand } from '../../../ui/onDemand.tsx'
import { RowAnnouncement, RowCard, RowDrag } from '../../../ui/sortable/rowParts.tsx'
import { useRowDrag } from '../../../ui/sortable/useRowDrag.ts'
import { ListEnd } from './ListEnd.tsx'
import type { TagMenuProps } from './TagMenu.tsx'
import { TagTreeIcon } from './TagTreeIcon.tsx'
import { TagTreeRow } from './TagTreeRow.tsx'
import { expandableTagIds, tagIdsAbove, tagRows } from './tagRows.ts'
import { treeStep } from './treeKeys.ts'
import { useTagActions } from './useTagActions.tsx'

const TagMenu = onDemand(async () => (await import('./TagMenu.tsx')).TagMenu)

/** Thousands of rows would block the main thread for seconds, so further ones are rendered on scroll. */
const rowsPerStep = 200

export type TagMenuState = Pick<TagMenuProps, 'tag' | 'button' | 'isOpen'>

interface TagRowsProps {
  tags: readonly TagTreeNode[]
  /** The words by which these were found. Each search starts with all branches expanded. */
  search: string
  menu: TagMenuState
  onMenuChange: (menu: TagMenuState) => void
  onItemClick?: () => void
}

export function TagRows({ tags, search, menu, onMenuChange, onItemClick }: TagRowsProps) {
  const { t } = useTranslation()
  const list = useRef<HTMLDivElement>(null)
  const { shownPath, showNotes } = useTagNotes()
  const actions = useTagActions()
  const openAtFirst = () => new Set(search ? expandableTagIds(tags) : tagIdsAbove(tags, shownPath))
  const [open, setOpen] = useState(openAtFirst)
  const [limit, setLimit] = useState(rowsPerStep)
  const [lastShown, setLastShown] = useState(shownPath)
  if (lastShown !== shownPath) {
    // The tag was opened from a note: expand the branches above it.
    setLastShown(shownPath)
    setOpen(new Set([...open, ...tagIdsAbove(tags, shownPath)]))
  }
  const [lastSearch, setLastSearch] = useState(search)
  if (lastSearch !== search) {
    setLastSearch(search)
    setOpen(openAtFirst())
    setLimit(rowsPerStep)
  }
  const isReady = useFeedReady(300)
  const [focused, setFocused] = useState('')
  const allRows = tagRows(tags, open)
  const rows = allRows.slice(0, limit)
  const tabStop = rows.some(({ key }) => key === focused) ? focused : rows[0]?.key
  const rowOf = (key: string) => rows.find((row) => row.key === key)

  const siblingIds = (key: string) => rowOf(key)?.siblings.flatMap(({ tagId }) => tagId ?? []) ?? []
  const { rowProps, step, moved, ...drag } = useRowDrag({
    siblingsOf: siblingIds,
    onMove: (move) => void actions.reorder(move),
  })

  const toggle = (key: string) =>
    setOpen(new Set(open.has(key) ? [...open].filter((k) => k !== key) : [...open, key]))

  function show(tag: TagTreeNode) {
    showNotes(tag)
    onItemClick?.()
  }

  function onKeyDown(event: KeyboardEvent<HTMLElement>) {
    const place = rows.findIndex(({ key }) => key === focused)
    const row = rows[place]
    if (!row || event.target instanceof HTMLButtonElement) return
    const isMove = event.altKey && (event.key === 'ArrowUp' || event.key === 'ArrowDown')
    const next = treeStep(allRows, place, inlineKey(event.key))
    if (isMove) step(row.key, event.key === 'ArrowUp' ? -1 : 1)
    else if (event.key === 'Enter' || event.key === ' ') show(row.node)
    else if (!next) return
    else if ('toggle' in next) toggle(next.toggle)
    else focusRow(next.focus)
    event.preventDefault()
  }

  function focusRow(key: string) {
    const place = allRows.findIndex((row) => row.key === key)
    // "End" leads to a row that is not rendered yet.
    if (place >= limit) flushSync(() => setLimit(place + 1))
    list.current?.querySelector<HTMLElement>(`[data-sortable-row="${CSS.escape(key)}"]`)?.focus()
  }

  return (
    <>
      <div ref={list} role="tree" aria-label={t('directory-tree')} className="tag-list" onKeyDown={onKeyDown}>
        {rows.map((row) => {
          const { key, node } = row
          const { tagId: id, name } = node
          const { path } = node.metadata
          return (
            <TagTreeRow
              key={key}
              {...rowProps(key)}
              row={row}
              isActive={path === shownPath}
              isTabStop={key === tabStop}
              href={tagAddress(node)}
              onFocus={() => setFocused(key)}
              onShowNotes={() => show(node)}
              onToggle={() => toggle(key)}
              onMenu={
                id === null
                  ? undefined
                  : (button) => onMenuChange({ tag: { id, name, path }, button, isOpen: true })
              }
              isMenuOpen={menu.isOpen && menu.tag?.id === id}
            />
          )
        })}
      </div>
      {rows.length < allRows.length && <ListEnd key={limit} onReach={() => setLimit(limit + rowsPerStep)} />}
      <RowAnnouncement moved={moved} name={rowOf(moved?.key ?? '')?.node.name} />
      <TagMenu {...menu} onOpenChange={(isOpen) => onMenuChange({ ...menu, isOpen })} actions={actions} />
      {isReady && (
        <RowDrag
          list={list}
          keys={rows.flatMap(({ node }) => node.tagId ?? [])}
          {...drag}
          card={(key) => {
            const tag = rowOf(key)?.node
            return tag && <RowCard icon={<TagTreeIcon icon={tag.icon} />} title={tag.name} />
          }}
        />
      )}
    </>
  )
}

/** The path identifies the tag: `tagId` is a position in the list and changes with the tags before it. */
const tagAddress = ({ id, metadata: { path } }: TagTreeNode) =>
  `/all?tagId=${id}&tagPath=${encodeURIComponent(path)}`

function useTagNotes() {
  const { pathname, search } = useLocation()
  const navigate = usePageNavigate()
  return {
    shownPath: pathname === '/all' ? (listedTag('all', new URLSearchParams(search)) ?? '') : '',
    showNotes(tag: TagTreeNode) {
      RootStore.Get(BaseStore).currentRouter = RootStore.Get(QuenzoStore).allTagRouter
      void navigate(tagAddress(tag), { replace: true })
    },
  }
}
