import { Combobox } from '@base-ui/react/combobox'
import { type ReactNode, useState } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Icon } from '../../icons/Icon.tsx'
import { classes } from '../classes.ts'
import { portalContainerRef, usePortalContainer } from '../floating/portalContainer.ts'
import { firstMatches, mostOptions } from './firstMatches.ts'

interface SearchableSelectProps<Item> {
  /** Without one, give an `aria-label`. */
  label?: string
  'aria-label'?: string
  placeholder?: string
  disabled?: boolean
  items: readonly Item[]
  value: Item | null
  onValueChange: (item: Item | null) => void
  /** Tells items apart, too. */
  textOf: (item: Item) => string
  iconOf?: (item: Item | null) => ReactNode
  /** Shown when nothing matches. */
  emptyText: string
  className?: string
}

/** For long lists: what people type narrows them. In a `Select`, it would choose whatever begins with the last letters. */
export function SearchableSelect<Item>(props: SearchableSelectProps<Item>) {
  const { label, placeholder = label, disabled, className } = props
  const { items, value, onValueChange, textOf, iconOf, emptyText } = props
  const { t } = useTranslation()
  const [typed, setTyped] = useState('')
  return (
    <Combobox.Root
      items={items}
      filteredItems={firstMatches(items, typed, textOf)}
      // Of all items, which are shown beside the one that is chosen.
      limit={mostOptions}
      onInputValueChange={setTyped}
      disabled={disabled}
      value={value}
      onValueChange={onValueChange}
      itemToStringLabel={textOf}
      isItemEqualToValue={(a, b) => textOf(a) === textOf(b)}
      autoHighlight
    >
      <div className={classes('field', className)}>
        {/* biome-ignore lint/a11y/noLabelWithoutControl: the input inside is the control */}
        <label className="contents">
          {label && <span className="field-label">{label}</span>}
          <span className={classes('field-frame', iconOf && 'ps-3')}>
            {iconOf?.(value)}
            <Combobox.Input placeholder={placeholder} aria-label={props['aria-label']} />
            <Combobox.Clear className="grid size-10 place-items-center text-muted" aria-label={t('clear')}>
              <Icon icon="ph:x-bold" width={14} />
            </Combobox.Clear>
          </span>
        </label>
      </div>
      <MatchingOptions textOf={textOf} iconOf={iconOf} emptyText={emptyText} />
    </Combobox.Root>
  )
}

interface MatchingOptionsProps<Item> extends Pick<SearchableSelectProps<Item>, 'textOf' | 'iconOf'> {
  emptyText: ReactNode
}

/** What matches the text in the field around it. */
export function MatchingOptions<Item>({ textOf, iconOf, emptyText }: MatchingOptionsProps<Item>) {
  const container = usePortalContainer()
  return (
    <Combobox.Portal container={portalContainerRef(container)}>
      <Combobox.Positioner className="overlay-floating" sideOffset={4}>
        <Combobox.Popup className="overlay-floating app-menu-surface select-popup has-[>:first-child:empty]:data-empty:hidden">
          <Combobox.Empty className="px-3 py-2 text-muted empty:hidden">{emptyText}</Combobox.Empty>
          <Combobox.List>
            {(item: Item) => (
              <Combobox.Item key={textOf(item)} value={item} className="menu-item">
                {iconOf?.(item)}
                <bdi>{textOf(item)}</bdi>
              </Combobox.Item>
            )}
          </Combobox.List>
        </Combobox.Popup>
      </Combobox.Positioner>
    </Combobox.Portal>
  )
}
