import { observer } from 'mobx-react-lite'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { SearchableSelect } from '../../ui/controls/fields/SearchableSelect.tsx'
import { TagTreeIcon } from '../sidebar/tags/TagTreeIcon.tsx'

interface TagSelectProps {
  selectedTag: number | null
  onSelectionChange: (tag: number | null) => void
  className?: string
}

/** Offers the user's tags by their whole paths: several may end in the same name. */
export const TagSelect = observer(function TagSelect(props: TagSelectProps) {
  const { selectedTag, onSelectionChange, className } = props
  const { t } = useTranslation()
  const tags = RootStore.Get(QuenzoStore).tagList.value?.falttenTags ?? []
  return (
    <SearchableSelect
      className={className}
      label={t('select-tags')}
      emptyText={t('no-tag-found')}
      items={tags}
      value={tags.find(({ id }) => id === selectedTag) ?? null}
      onValueChange={(tag) => onSelectionChange(tag?.id ?? null)}
      textOf={({ metadata }) => metadata.path}
      iconOf={(tag) => <TagIcon icon={tag?.icon} />}
    />
  )
})

export const TagIcon = ({ icon = '' }: { icon: string | undefined }) => <TagTreeIcon icon={icon} size={20} />
