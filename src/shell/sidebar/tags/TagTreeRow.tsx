import type { ComponentProps, MouseEvent } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { IconlyFlatIcon } from '../../../ui/icons/IconlyFlatIcon.tsx'
import { TagTreeIcon } from './TagTreeIcon.tsx'
import type { TagRow } from './tagRows.ts'

interface TagTreeRowProps extends ComponentProps<'div'> {
  row: TagRow
  isActive: boolean
  /** Roving tabindex: one row of the tree is in the tab order. */
  isTabStop: boolean
  href: string
  onShowNotes: () => void
  onToggle: () => void
  /** Called with the menu's anchor. Missing for tags that exist only as a part of their children's paths. */
  onMenu?: (button: HTMLElement) => void
  isMenuOpen: boolean
}

export function TagTreeRow({
  row: { node, level, isOpen, siblings },
  isActive,
  isTabStop,
  href,
  onShowNotes,
  onToggle,
  onMenu,
  isMenuOpen,
  ...rest
}: TagTreeRowProps) {
  const { t } = useTranslation()
  const { name, children, icon } = node
  const isBranch = children.length > 0

  function show(event: MouseEvent) {
    if (event.defaultPrevented || event.ctrlKey || event.metaKey || event.shiftKey) return
    event.preventDefault()
    onShowNotes()
  }
  function toggle(event: MouseEvent) {
    event.preventDefault()
    event.stopPropagation()
    onToggle()
  }
  const openMenu = (event: MouseEvent<HTMLElement>) => {
    const button = event.currentTarget.closest('[role="treeitem"]')?.querySelector('button')
    if (!onMenu || !button || event.defaultPrevented) return
    event.preventDefault()
    event.stopPropagation()
    onMenu(button)
  }

  return (
    <div
      {...rest}
      role="treeitem"
      className="tag-row"
      tabIndex={isTabStop ? 0 : -1}
      aria-label={name}
      aria-level={level}
      aria-expanded={isBranch ? isOpen : undefined}
      aria-selected={isActive}
      aria-posinset={siblings.indexOf(node) + 1}
      aria-setsize={siblings.length}
      aria-keyshortcuts="Alt+ArrowUp Alt+ArrowDown"
      style={{ paddingInlineStart: (level - 1) * 20 + 6 }}
      onContextMenu={openMenu}
    >
      {/* A link, so that it can be opened in another tab. */}
      <a href={href} tabIndex={-1} draggable={false} className="tag-link" title={name} onClick={show}>
        {isBranch ? (
          // biome-ignore lint/a11y/useKeyWithClickEvents: the row handles the keys
          // biome-ignore lint/a11y/noStaticElementInteractions: the row has the role
          <span className="tag-icon" data-open={isOpen} onClick={toggle}>
            <TagTreeIcon icon={icon} />
            <IconlyFlatIcon name="chevron-right" width={16} className="tag-triangle" />
          </span>
        ) : (
          <span className="tag-icon">
            <TagTreeIcon icon={icon} />
          </span>
        )}
        <bdi className="min-w-0 truncate">{name}</bdi>
        {isBranch && <span className="tag-count">({children.length})</span>}
      </a>
      {onMenu && (
        <button
          type="button"
          tabIndex={isTabStop ? 0 : -1}
          className="tag-more"
          aria-label={`${t('more')}: ${name}`}
          aria-haspopup="menu"
          aria-expanded={isMenuOpen}
          onClick={openMenu}
        >
          <Icon icon="ri:more-fill" width={18} />
        </button>
      )}
    </div>
  )
}
