import { Combobox } from '@base-ui/react/combobox'
import { observer } from 'mobx-react-lite'
import type { LegacyTag } from '../../stores/legacyApi/legacyTags.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { classes } from '../../ui/controls/classes.ts'
import { portalContainerRef, usePortalContainer } from '../../ui/controls/floating/portalContainer.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import { TagTreeIcon } from '../sidebar/tags/TagTreeIcon.tsx'

interface TagSelectProps {
  selectedTag: number | null
  onSelectionChange: (tag: number | null) => void
  className?: string
}

/** Offers the user's tags by their whole paths: several may end in the same name. */
export const TagSelect = observer(function TagSelect({
  selectedTag,
  onSelectionChange,
  className,
}: TagSelectProps) {
  const { t } = useTranslation()
  const container = usePortalContainer()
  const tags = RootStore.Get(QuenzoStore).tagList.value?.falttenTags ?? []
  const selected = tags.find(({ id }) => id === selectedTag) ?? null
  return (
    <Combobox.Root
      items={tags}
      value={selected}
      onValueChange={(tag: LegacyTag | null) => onSelectionChange(tag?.id ?? null)}
      itemToStringLabel={({ metadata }: LegacyTag) => metadata.path}
      isItemEqualToValue={(a: LegacyTag, b: LegacyTag) => a.id === b.id}
    >
      <div className={classes('field', className)}>
        {/* biome-ignore lint/a11y/noLabelWithoutControl: the input inside is the control */}
        <label className="contents">
          <span className="field-label">{t('select-tags')}</span>
          <span className="field-frame ps-3">
            <TagIcon icon={selected?.icon} />
            <Combobox.Input placeholder={t('select-tags')} />
            <Combobox.Clear className="grid size-10 place-items-center text-muted" aria-label={t('clear')}>
              <Icon icon="ph:x-bold" width={14} />
            </Combobox.Clear>
          </span>
        </label>
      </div>
      <Combobox.Portal container={portalContainerRef(container)}>
        <Combobox.Positioner className="overlay-floating" sideOffset={4}>
          <Combobox.Popup className="overlay-floating app-menu-surface select-popup">
            <Combobox.Empty className="px-3 py-2 text-muted empty:hidden">{t('no-tag-found')}</Combobox.Empty>
            <Combobox.List>
              {(tag: LegacyTag) => (
                <Combobox.Item key={tag.id} value={tag} className="menu-item">
                  <TagIcon icon={tag.icon} />
                  <bdi>{tag.metadata.path}</bdi>
                </Combobox.Item>
              )}
            </Combobox.List>
          </Combobox.Popup>
        </Combobox.Positioner>
      </Combobox.Portal>
    </Combobox.Root>
  )
})

export const TagIcon = ({ icon = '' }: { icon: string | undefined }) => <TagTreeIcon icon={icon} size={20} />
